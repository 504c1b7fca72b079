using System.Text.Json.Serialization;

namespace Vendral.Clans.Core;

public sealed partial class ClanParams
{
    public PingParams Ping { get; init; } = new();
}

public sealed class PingParams
{
    public bool Enabled { get; init; }

    /// <summary>Seconds before the same player can be pinged again.</summary>
    [JsonPropertyName("cooldown")]
    public long PingCooldown { get; init; }
}

public sealed partial class ClansConfiguration
{
    /// <summary>What score a clan may ask of those who join.</summary>
    public double MinScoreInviteRequirement { get; init; }
    public double MaxScoreInviteRequirement { get; init; } = 6000;
    public double StepScoreInviteRequirement { get; init; } = 100;
}
