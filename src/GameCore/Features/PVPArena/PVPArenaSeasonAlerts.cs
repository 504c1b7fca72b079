/*
 * Holds the arena's notices about a season's end and about badges, together with the controllers
 * that show them. An alert only carries numbers and perhaps an icon; its controller picks a text
 * key, the values and a picture in UpdateView and hands them to the shared Tell. The controllers
 * of a season's end also report the showing to the arena feature, which they look up anew at each
 * use.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <param name="league">The player's, at the season's end.</param>
public class PVPArenaSeasonEndedWithBadgeAlert(int season, int league) : Alert
{
    public int Season => season;
    public int League => league;
}

/// <summary>
/// Adds no data of its own. It derives from the other alert so that it meets the constraint of
/// PVPArenaSeasonEndedController, while its own type still selects another controller and template.
/// </summary>
public sealed class PVPArenaSeasonEndedWithoutBadgeAlert(int season, int league)
    : PVPArenaSeasonEndedWithBadgeAlert(season, league);

/// <summary>Tells what the badge on a league of the ladder is.</summary>
public sealed class PVPArenaBadgeAlert(int league, AddressableSprite? icon) : Alert
{
    public int League => league;
    public AddressableSprite? Icon => icon;
}

/// <summary>The player has ended a season in the last league.</summary>
public sealed class PVPArenaTopLeagueBadgeAlert(int league, AddressableSprite? icon) : Alert
{
    public int League => league;
    public AddressableSprite? Icon => icon;
}

/// <summary>A picture, a sentence and a button.</summary>
public abstract class PVPArenaNoticeController<T> : SlidingAlertController<T>
    where T : Alert
{
    protected readonly AddressableSpriteView iconView = null!;
    protected readonly Node usualIcon = null!;
    protected readonly Label descText = null!;
    protected readonly Button okButton = null!;

    protected static PVPArenaFeature Arena => VNGC.Features.Need<PVPArenaFeature>();

    protected override void Created()
    {
        base.Created();
        okButton.Clicked += ProcessClose;
    }

    /// <param name="picture">Null keeps that of the template.</param>
    /// <param name="name">Of the league whose number <paramref name="value"/> is: a sentence may say either.</param>
    protected void Tell(string key, object value, AddressableSprite? picture, string name = "")
    {
        // The text gets two arguments in a fixed order, value and then name, so a translation may
        // use either. Callers that pass no name leave the second one empty.
        descText.Text = VNGC.Localization.Get(key, [$"{value}", name]);
        // Exactly one source of the picture counts: the template's own icon is visible only when
        // no picture was given.
        usualIcon.Active = picture == null;
        iconView.SetSprite(picture);
    }
}

/// <summary>Showing the season's end is what gives its badges.</summary>
public abstract class PVPArenaSeasonEndedController<T> : PVPArenaNoticeController<T>
    where T : PVPArenaSeasonEndedWithBadgeAlert
{
    protected override void ProcessShow()
    {
        base.ProcessShow();
        // Comes after the base has processed the showing, and on each pass through ProcessShow;
        // building or queuing the alert alone does not reach the arena.
        Arena.OnSeasonEndShown();
    }
}

public sealed class PVPArenaSeasonEndedWithBadgeAlertController
    : PVPArenaSeasonEndedController<PVPArenaSeasonEndedWithBadgeAlert>
{
    protected override bool ReturnsAtOnce => true;

    protected override void Created()
    {
        base.Created();
        (window.Slides, window.MoveTime) = (false, .2f);
    }

    protected override void UpdateView(PVPArenaSeasonEndedWithBadgeAlert alert) =>
        Tell("PVP_ARENA_SEASON_END_DESC_1", alert.Season, Arena.ViewConfiguration.PictureOf(alert.Season));
}

public sealed class PVPArenaSeasonEndedWithoutBadgeAlertController
    : PVPArenaSeasonEndedController<PVPArenaSeasonEndedWithoutBadgeAlert>
{
    /// <summary>
    /// Picks one of three sentences. A season that has a badge league gets DESC_4, since this
    /// player ended without the badge; one with no badge league gets PAYS if league progression is
    /// rewarded, else DESC_3. The picture is that of the following season: after season 7 the text
    /// says 7 and the picture belongs to 8.
    /// </summary>
    protected override void UpdateView(PVPArenaSeasonEndedWithoutBadgeAlert alert) =>
        Tell(
            Arena.GetBadgeLeague(alert.Season) != null ? "PVP_ARENA_SEASON_END_DESC_4"
                : Arena.Configuration.RewardForLeagueProgression ? "PVP_ARENA_SEASON_END_PAYS"
                : "PVP_ARENA_SEASON_END_DESC_3",
            alert.Season,
            Arena.ViewConfiguration.PictureOf(alert.Season + 1)
        );
}

public sealed class PVPArenaBadgeAlertController : PVPArenaNoticeController<PVPArenaBadgeAlert>
{
    /// <summary>
    /// Passes both the league's parameter name and its full name, so that the sentence can use
    /// whichever suits the language.
    /// </summary>
    protected override void UpdateView(PVPArenaBadgeAlert alert) =>
        Tell(
            "PVP_ARENA_BADGE_ALERT_DESC",
            Arena.GetLeagueParameterName(alert.League),
            alert.Icon,
            Arena.GetLeagueName(alert.League)
        );
}

public sealed class TopArenaLeagueBadgeAlertController : PVPArenaNoticeController<PVPArenaTopLeagueBadgeAlert>
{
    protected override void UpdateView(PVPArenaTopLeagueBadgeAlert alert) =>
        Tell(
            "PVP_ARENA_TOP_LEAGUE_BADGE_DESC",
            Arena.GetLeagueParameterName(alert.League),
            alert.Icon,
            Arena.GetLeagueName(alert.League)
        );
}
