/*
 * Draws one league's card and lets its reward be taken with a click. SetData has to come first, as
 * it hands over the feature and the league; Update then reads from the feature whether the reward
 * waits or was received. Click leaves the taking to the listeners of Clicked and only looks at
 * whether the reward is still pending afterwards. LeagueRewardViews holds the flight of the
 * rewards, which the alert for a changed league uses as well.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>A league on the ladder. The player's own is raised, and a reward that waits wobbles.</summary>
public sealed class PVPArenaLeagueItemView : Component
{
    const float Raise = 8;
    const float WobbleAngle = 5;
    const float WobbleRate = 7;

    readonly Button button = null!;
    readonly Node currentLeagueObject = null!;
    readonly Graphic glow = null!;
    readonly AddressableSpriteView currentLeagueImage = null!;
    readonly AddressableSpriteView lockImage = null!;
    readonly Label leagueText = null!;
    readonly Label leaguePoints = null!;
    readonly AddressableSpriteView pointsImage = null!;
    readonly Node rewardContainer = null!;
    readonly Node rewards = null!;
    readonly Node rewardTemplate = null!;
    readonly Node takeMark = null!;
    readonly Node takenMark = null!;
    readonly Button badgeButton = null!;
    readonly Node usualBadge = null!;
    readonly AddressableSpriteView seasonImage = null!;
    /// <summary>
    /// Null until SetData, which is why the handlers and Update ask with a question mark.
    /// </summary>
    PVPArenaFeature? arena;
    int league;

    public event Block? Clicked;

    public void SetData(PVPArenaFeature arena, IPVPArenaLeagueConfiguration leagueConfig, bool isCurrent)
    {
        (this.arena, league, Node.Name) = (arena, leagueConfig.League, $"league{leagueConfig.League}");
        var (looks, rules) = (arena.ViewConfiguration, arena.Configuration);
        currentLeagueObject.Active = isCurrent;
        button.Node.Place = new(0, isCurrent ? Raise : 0);
        glow.Colour = looks.GetLeagueViewConfiguration(league).MainColor;
        currentLeagueImage.SetSprite(looks.IconOf(league));
        // Only leagues above the player's are locked: in league 4 he sees the lock from 5 on. The
        // arena must have a state by now.
        lockImage.Node.Active = league > arena.ActualState.Needed().PlayerLeague;
        lockImage.SetSprite(looks.CardLockIcon);
        pointsImage.SetSprite(looks.PointsIcon);
        leagueText.Text = arena.GetLeagueName(league);
        leaguePoints.Text = VNGC.Localization.Get("PVP_ARENA_LEAGUE_UP_TO", leagueConfig.Points);
        rewardContainer.Active = rules.RewardForLeagueProgression && leagueConfig.RewardsJson.Any();
        rewards.Fill(
            leagueConfig.RewardsJson,
            rewardTemplate,
            (view, json) => view.Need<RewardViewController>().Inject(json)
        );
        var season = arena.ActualState.Needed().Season;
        // The season's badge hangs on a single league, and the usual one stands in when the season
        // has no picture.
        badgeButton.Node.Active = league == arena.GetBadgeLeague(season);
        var badge = looks.PictureOf(season);
        usualBadge.Active = badge == null;
        seasonImage.SetSprite(badge);
        // Sets the marks at once, so a card filled anew does not show those of its former league
        // until the next update.
        Update();
    }

    protected override void Created()
    {
        button.Clicked += Click;
        // League and feature are read at the click and not here, so the handler can be connected
        // before SetData.
        badgeButton.Clicked += () =>
            VNGC.Features.Alerts().AddAlert(new PVPArenaBadgeAlert(league, arena?.ViewConfiguration.IconOf(league)));
    }

    protected override void Update()
    {
        takeMark.Active = arena?.IsLeagueRewardPending(league) == true;
        takenMark.Active = arena?.SeasonState.ReceivedLeagueRewards.Contains(league) == true;
        // Swings between -5 and 5, a full swing taking 2π/7, about 0.9 on the loop's clock. The 0
        // sets the rewards upright again once nothing waits; otherwise they would stay at their
        // last tilt.
        rewards.Angle = takeMark.Active ? WobbleAngle * (float)Math.Sin(Loop.Real.Now * WobbleRate) : 0;
    }

    void Click()
    {
        // Has to be read before the listeners run, since they may take the reward. Only a change
        // during that call makes the rewards fly; a click that merely opens something leaves them
        // in place.
        var wasPending = arena?.IsLeagueRewardPending(league);
        Clicked.SafeInvoke();
        if (wasPending != arena?.IsLeagueRewardPending(league))
            LeagueRewardViews.Drop(rewards);
    }
}

static class LeagueRewardViews
{
    /// <summary>Lets what was taken fly to its counters.</summary>
    public static void Drop(Node rewards)
    {
        // Reads the data from the views themselves, so they must still hang below the node.
        // Without a drop system nothing flies, and the taking is not affected.
        foreach (var reward in rewards.Below<RewardViewController>())
            VNGC.Features.DropItemSystem()?.DropItem(reward.GetDropItemData());
    }
}
