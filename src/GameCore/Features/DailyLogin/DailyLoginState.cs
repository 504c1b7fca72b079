using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.DailyLogin;

/// <summary>The running calendar. <see cref="StartDay"/> and <see cref="FinishedDay"/> count days of play time.</summary>
public sealed class DailyLoginState
{
    public const int None = -1;

    [JsonPropertyName("id")]
    public int Id { get; set; }

    [JsonPropertyName("start_day")]
    public int StartDay { get; set; }

    /// <summary>The calendar's day at the last save; kept only with spare time.</summary>
    [JsonPropertyName("current_day")]
    public int CurrentDay { get; set; }

    [JsonPropertyName("finished_day")]
    public int FinishedDay { get; set; }

    /// <summary>The shift that makes today the forced day.</summary>
    [JsonPropertyName("added_days")]
    public int AddedDays { get; set; }

    [JsonPropertyName("override_current_day")]
    public int OverrideCurrentDay { get; set; }

    [JsonPropertyName("substract_seconds")]
    public long SubstractedSeconds { get; set; }

    [JsonPropertyName("taked_rewards")]
    public List<TakenDay> TakedRewards { get; set; } = [];

    public static DailyLoginState WithoutCalendar() =>
        new()
        {
            Id = None,
            StartDay = None,
            CurrentDay = None,
            FinishedDay = None,
            OverrideCurrentDay = None,
        };
}

public sealed class TakenDay
{
    [JsonPropertyName("id")]
    public int Day { get; init; }

    /// <summary>False where the alternative was given.</summary>
    [JsonPropertyName("level")]
    public bool IsMain { get; init; }
}
