using System.Text.Json.Serialization;

namespace Vendral.Clans.Core;

public sealed partial class ClanParams
{
    public WarehouseConfig Warehouse { get; init; } = new();
}

/// <summary>Times are seconds.</summary>
public sealed class WarehouseConfig
{
    /// <summary>Between two requests of the player.</summary>
    public long BlockRequestInterval { get; init; }

    /// <summary>Of what a request asks for, all gifts of one member are this share.</summary>
    public double ResourceRequestCommonMultiplier { get; init; }

    /// <summary>The giver gets what he earns in so many seconds.</summary>
    [JsonPropertyName("resource_request_reward_cps_multiplier")]
    public double ResourceRequestRewardCPSMultiplier { get; init; }

    /// <summary>Gifts of one member to one request.</summary>
    public int ResourceDonationMaxCount { get; init; }

    /// <summary>For how long a gift that the player has given is remembered.</summary>
    public long MaxDonateInfoLifeTime { get; init; }

    /// <summary>A gift to the player is news for so long.</summary>
    public long IncomeDonationOldTime { get; init; }

    /// <summary>After that it is lost to him.</summary>
    public long IncomeDonationForgetTime { get; init; }

    /// <summary>The server is asked for gifts at most so often.</summary>
    public long InvalidateInterval { get; init; }
}
