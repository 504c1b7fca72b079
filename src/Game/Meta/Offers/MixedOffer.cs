using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Features.Offers;

namespace Vendral.Game.Meta.Offers;

/// <summary>The game's one kind of offer: several rewards for one price, in the looks that its styles name.</summary>
public sealed class MixedOffer : Offer
{
    public string? StyleId { get; set; }
    public string? MiniStyleId { get; set; }
}

public sealed class MixedOfferItem(JsonNode json, IReadOnlyList<BaseReward> rewards) : OfferItem(json)
{
    public IReadOnlyList<BaseReward> Rewards => rewards;

    /// <summary>False when it has no rewards, or some of a kind that only a newer version of the game has.</summary>
    public bool IsWhole { get; } = rewards.Count > 0 && rewards.Count == json.Elements("rewards").Count();
}

/// <param name="offersState">Keeps what the triggers have counted.</param>
public sealed class OfferFactory(OffersState offersState) : IOfferFactory
{
    readonly OfferTriggerFactory triggerFactory = new(offersState);
    readonly OfferItemFactory offerItemFactory = new(new OfferRewardFactory());

    public Offer? Create(string offerData) =>
        new MixedOfferBuilder()
            .FromData(offerData)
            .WithItemFactory(offerItemFactory)
            .WithTriggerFactory(triggerFactory)
            .Build();
}

sealed class MixedOfferBuilder : OfferBuilder<MixedOffer, MixedOfferBuilder>
{
    public override MixedOffer? Build()
    {
        var offer = base.Build();
        offer?.StyleId = RootToken.Get("style_id").Scalar();
        offer?.MiniStyleId = RootToken.Get("mini_style_id").Scalar();
        return offer;
    }

    protected override MixedOffer CreateOfferInstance() => new();
}

sealed class OfferItemFactory(IOfferRewardFactory rewardFactory) : IOfferItemFactory
{
    public OfferItem Create(string itemData)
    {
        var json = Json.Parse(itemData);
        var rewards = json.Elements("rewards").Select(reward => rewardFactory.Create(reward.ToJsonString()));
        return new MixedOfferItem(json, [.. rewards.OfType<BaseReward>()]);
    }
}

sealed class OfferRewardFactory : IOfferRewardFactory
{
    public IOfferReward? Create(string data) => Config<BaseReward>.FromJson(data);
}
