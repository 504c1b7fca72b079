/*
 * Names the kinds, targets and periods of the tops, and turns a period into the key sent with a
 * request.
 */
namespace Vendral.Clans.Tops;

public enum TopType
{
    /// <summary>Of one country.</summary>
    Local,
    World,

    /// <summary>Clans that suit the player.</summary>
    Recommendations,
}

public enum TopTargetType
{
    Clans,
    Players,
}

/// <summary>
/// The values serve as option indexes in ClanTopFilterSelectorController, so their order must match
/// its keys.
/// </summary>
public enum DateType
{
    AllTime,
    Weekly,
    Daily,
}

public static class DateTypeExtensions
{
    public const string AllTimeKey = "all_time";
    public const string WeeklyKey = "weekly";
    public const string DailyKey = "daily";

    /// <summary>As the servers call it.</summary>
    public static string GetTimeKey(this DateType dateType) =>
        dateType switch
        {
            DateType.Weekly => WeeklyKey,
            DateType.Daily => DailyKey,
            _ => AllTimeKey,
        };
}
