using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.Clans.Core;

public sealed partial class ClanParams
{
    public BadgeParams PlayerBadges { get; init; } = new();
}

public sealed class BadgeParams
{
    /// <summary>Some badges are for sale.</summary>
    public bool StoreEnabled { get; init; }

    /// <summary>Nothing is checked from time to time until somebody allows it.</summary>
    [JsonPropertyName("start_with_blocked_check")]
    public bool StartWithBlockedPeriodicCheck { get; init; }

    /// <summary>Seconds between two checks.</summary>
    public float UpdateInterval { get; init; }

    /// <summary>Other numbers for the levels of a badge.</summary>
    public Dictionary<string, JsonObject> Badges { get; init; } = [];
}
