using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.DailyLogin;

/// <summary>The parameters file of the calendars.</summary>
public sealed class DailyLoginConfig
{
    [JsonPropertyName("dl_list")]
    public List<DailyLoginElementConfig> DailyLoginElementConfigs { get; init; } = [];
}

public sealed class DailyLoginElementConfig
{
    public int Id { get; init; }

    /// <summary>In days. One more follows, on which what was missed can still be had.</summary>
    public int DayTimeDuration { get; init; }

    /// <summary>Who stays away until the calendar is over goes on where he left it.</summary>
    public bool EnableSpareTime { get; init; }

    [JsonPropertyName("rewards")]
    public List<DailyLoginRewardsConfig> RewardsList { get; init; } = [];
}

public sealed class DailyLoginRewardsConfig : RewardChoice<DailyLoginReward>
{
    /// <summary>From 1.</summary>
    public int Day { get; init; }
}

public sealed class DailyLoginReward : RewardConfig;

public sealed class DailyLoginFeatureConfig : FeatureConfig
{
    public const string ShippedParams = "daily_login.json";

    public string ParamsFileName { get; init; } = ShippedParams;

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<DailyLoginConfig>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new DailyLoginFeature(this);
}
