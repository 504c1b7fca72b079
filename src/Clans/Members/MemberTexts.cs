using System.Globalization;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Members;

/// <summary>What rows, requests and profiles say alike.</summary>
static class MemberTexts
{
    public const int Minute = 60;

    public static string Score(double score) => AmountUtils.ToWholeString(score);

    /// <summary>Like "3 days".</summary>
    /// <param name="date">In unix seconds.</param>
    /// <param name="prefix">Begins the keys of texts that say more than the time.</param>
    public static string TimeSince(long date, long leastSeconds = 0, string prefix = "")
    {
        var time = DateUtils.SecondsToTimedMessage(Math.Max(leastSeconds, TimeModule.ActualTime - date));
        return VNGC.Localization.Get(prefix + time.Key, time.ValueCount);
    }

    /// <summary>Who looks at himself is there, however old his record is.</summary>
    public static string Online(ClanUser user) =>
        ClanCore.Current.State.IsCurrentUser(user) || TimeModule.ActualTime - user.OnlineDate < Minute
            ? VNGC.Localization.Get("CLANS_ONLINE")
            : TimeSince(user.OnlineDate, prefix: "AWAY_");

    /// <summary>Empty for somebody who has not played this week.</summary>
    public static string WeeklyScore(ClanUser? user, IPlayerProfile profile) =>
        user != null && profile.WeeklyScore != 0 && TimeModule.ActualTime - user.OnlineDate < DateUtils.SecondsInWeek
            ? profile.WeeklyScore.ToString("+#;-#;0", CultureInfo.InvariantCulture)
            : "";

    public static void ShowCountry(AddressableSpriteView? flag, Label? name, string? code)
    {
        var countries = ProfileConfiguration.Current.Countries;
        flag?.SetSprite(countries[code]);
        name?.Localize(countries.NameKeyOf(code) ?? CountriesContainer.DefaultCountry);
    }
}
