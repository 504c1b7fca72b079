/*
 * Turns the JSON text of one entry into an offer, in two steps. FromData parses the text and makes
 * an empty offer, and Build fills that same instance from RootToken, handing triggers, items and
 * rewards to the game's factories. The factories must therefore be set before Build, and they stay
 * set from one entry to the next. Call Build once for each FromData, because a second call would
 * add the fallbacks to the same offer again.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Offers;

/// <summary>Reads one entry of the offers file. The game's builder reads its own keys after these.</summary>
public abstract class OfferBuilder<TOffer, TBuilder>
    where TOffer : Offer
    where TBuilder : OfferBuilder<TOffer, TBuilder>
{
    TOffer? offer;
    IOfferTriggerFactory? triggerFactory;
    IOfferItemFactory? itemFactory;
    IOfferRewardFactory? rewardFactory;

    public bool ParseOnBuild { get; private set; } = true;
    public bool CanCreateItems => itemFactory != null || rewardFactory != null;

    protected JsonObject? RootToken { get; private set; }

    /// <exception cref="JsonException">The text is no object.</exception>
    public virtual TBuilder FromData(string offerData)
    {
        // Comes before parsing, so that after text that fails to parse Build answers null and not
        // the previous entry's offer.
        Clear();
        (RootToken, offer) = (Json.Parse(offerData), CreateOfferInstance());
        // The cast holds only if the derived builder names itself as TBuilder.
        return (TBuilder)this;
    }

    public TBuilder WithParseOnBuild(bool value) => With(() => ParseOnBuild = value);

    public TBuilder WithTriggerFactory(IOfferTriggerFactory factory) => With(() => triggerFactory = factory);

    public TBuilder WithItemFactory(IOfferItemFactory factory) => With(() => itemFactory = factory);

    public TBuilder WithRewardFactory(IOfferRewardFactory factory) => With(() => rewardFactory = factory);

    /// <summary>Null without data.</summary>
    /// <exception cref="JsonException">A number or a switch is none.</exception>
    public virtual TOffer? Build()
    {
        // With ParseOnBuild off, the offer goes back as CreateOfferInstance made it, with no key
        // read.
        if (offer == null || !ParseOnBuild)
            return offer;
        ReadBaseInfo(offer);
        foreach (var fallback in RootToken.Elements("fallback_offers"))
            offer.AddFallback(new(fallback.Text("offer_id"), [.. Texts(fallback, "reasons")]));
        var platforms = RootToken
            .Elements("platforms")
            .Aggregate(OfferPlatformTypes.None, (all, name) => all | OfferBuilder.ReadEnum<OfferPlatformTypes>(name));
        // Names add up as flags: Android and IOS give 1 | 2 = 3. If the list is missing or holds
        // no known name, the offer keeps its default, All.
        if (platforms != OfferPlatformTypes.None)
            offer.PlatformTypes = platforms;
        // Without a trigger factory this passes null, which AddTrigger ignores.
        foreach (var trigger in RootToken.Elements("triggers"))
            offer.AddTrigger(triggerFactory?.Create(trigger.ToJsonString()));
        // An empty code must not get in: it would make Regions non-empty, and the verifier would
        // then refuse players whose region is not listed.
        foreach (var region in Texts(RootToken, "regions").Where(code => code.Length > 0))
            offer.AddRegion(new(region));
        if (CanCreateItems)
            foreach (var item in RootToken.Elements("items"))
                offer.AddItem(CreateItem(item));
        return offer;
    }

    public virtual void Clear() => (offer, RootToken) = (null, null);

    /// <summary>
    /// FromData calls this for each entry, and Build writes into the result, so it has to be a new
    /// instance every time.
    /// </summary>
    protected abstract TOffer CreateOfferInstance();

    static IEnumerable<string> Texts(JsonNode? json, string key) =>
        json.Elements(key).Select(text => text.Scalar()).OfType<string>();

    TBuilder With(Action change)
    {
        change();
        return (TBuilder)this;
    }

    void ReadBaseInfo(TOffer into)
    {
        into.Id = RootToken.Text("id");
        // A missing or unknown type becomes 0, which OfferType does not name.
        into.OfferType = OfferBuilder.ReadEnum<OfferType>(RootToken.Get("type"));
        into.Name = RootToken.Text("name");
        into.Description = RootToken.Text("description");
        into.DurationOn = Read("duration_on", Json.AsBool) ?? true;
        // An entry without a duration gets 0. If its duration is on and no seasonal trigger sets
        // the length, the verifier answers NoTimeLeft and it can't start.
        into.DefaultDuration = Read("duration", Json.AsLong) ?? 0;
        // Stays null when missing, and the verifier's comparison with null is false, so there is
        // no wait.
        into.AwaitSecondsFromPrevious = Read("time_between_offers", Json.AsLong);
        into.EndOnClose = Read("end_on_close", Json.AsBool) ?? false;
        into.OneTimeActivation = Read("one_time_activation", Json.AsBool) ?? false;
        into.OneTimePurchase = Read("one_time_purchase", Json.AsBool) ?? false;
    }

    /// <summary>
    /// Keeps a missing key apart from a bad value: the first gives null and so the caller's
    /// default, the second throws.
    /// </summary>
    T? Read<T>(string key, Func<JsonNode?, T?> convert)
        where T : struct =>
        RootToken.Get(key) is { } value
            ? convert(value) ?? throw new JsonException($"\"{key}\" has a value of the wrong kind")
            : null;

    /// <summary>
    /// The item factory has precedence, and where it answers null the reward factory is not asked.
    /// With only a reward factory, an item that yields no reward is left out.
    /// </summary>
    OfferItem? CreateItem(JsonNode item) =>
        itemFactory != null ? itemFactory.Create(item.ToJsonString())
        : item.Get("reward") is { } json && rewardFactory?.Create(json.ToJsonString()) is { } reward
            ? new(item) { Reward = reward }
        : null;
}

public static class OfferBuilder
{
    /// <summary>Those of a member that is an array; none where it is anything else.</summary>
    public static IEnumerable<JsonNode> Elements(this JsonNode? json, string key) =>
        (json.Get(key) as JsonArray ?? []).OfType<JsonNode>();

    /// <summary>By number, or by name in any case; 0 for what is neither.</summary>
    internal static T ReadEnum<T>(JsonNode? value)
        where T : struct, Enum => Enum.TryParse<T>(value.Scalar(), ignoreCase: true, out var known) ? known : default;
}

// Each of the game's factories gets the JSON of one entry. An entry for which it answers null is left out.

public interface IOfferFactory
{
    Offer? Create(string offerData);
}

public interface IOfferItemFactory
{
    OfferItem? Create(string itemData);
}

public interface IOfferRewardFactory
{
    IOfferReward? Create(string data);
}

public interface IOfferShopItemFactory
{
    OfferShopItem? Create(string shopItemData);
}
