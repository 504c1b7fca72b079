using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Offers;

public interface IOfferTriggerFactory
{
    /// <summary>The higher, the earlier it is asked.</summary>
    int Priority { get; }

    /// <summary>Null for a kind that it does not know.</summary>
    OfferTrigger? Create(string triggerData);
}

/// <summary>Joins a game's factories with that of the built-in triggers.</summary>
public sealed class OfferTriggerFactory : IOfferTriggerFactory
{
    readonly List<IOfferTriggerFactory> factories;

    public OfferTriggerFactory(params IEnumerable<IOfferTriggerFactory> given)
    {
        List<IOfferTriggerFactory> all = [.. given];
        if (!all.OfType<DefaultOfferTriggerFactory>().Any())
            all.Add(new DefaultOfferTriggerFactory(this));
        factories = [.. all.OrderByDescending(factory => factory.Priority)];
    }

    public int Priority => 0;

    public OfferTrigger? Create(string? triggerData) =>
        string.IsNullOrEmpty(triggerData)
            ? null
            : factories.Select(factory => factory.Create(triggerData)).FirstOrDefault(trigger => trigger != null);
}

/// <summary>Reads the built-in triggers.</summary>
/// <param name="rootFactory">Reads what stands in a composite, which may be of any kind.</param>
public sealed class DefaultOfferTriggerFactory(IOfferTriggerFactory rootFactory) : IOfferTriggerFactory
{
    public int Priority => 100;

    /// <exception cref="FormatException">A date is none.</exception>
    public OfferTrigger? Create(string triggerData)
    {
        var json = Json.Parse(triggerData);
        return json.Kind<OfferTriggerType>("type") switch
        {
            OfferTriggerType.Seasonal => Season(json.Text("start_date_time"), json.Text("end_date_time")),
            OfferTriggerType.OfflineTime => new OfflineTimeOfferTrigger(json.Long("offline_time")),
            OfferTriggerType.TotalTime => new TotalTimeOfferTrigger(json.Long("total_time")),
            OfferTriggerType.Composite when json.Get("inner") is JsonArray => new CompositeOfferTrigger(
                json.Elements("inner").Select(inner => rootFactory.Create(inner.ToJsonString())).OfType<OfferTrigger>()
            ),
            _ => null,
        };
    }

    static SeasonalOfferTrigger? Season(string start, string end) =>
        start.Length > 0 && end.Length > 0 ? new(UnixSeconds(start), UnixSeconds(end)) : null;

    /// <summary>A date without a zone is the player's local time.</summary>
    static long UnixSeconds(string date) =>
        DateTimeOffset.Parse(date, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal).ToUnixTimeSeconds();
}
