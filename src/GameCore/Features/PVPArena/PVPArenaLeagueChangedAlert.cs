/*
 * Tells the player that he has changed leagues and, after a rise, hands him the league's reward.
 * The alert only carries the change and whether a reward may be taken; the controller does the
 * rest. UpdateView fills the texts and sets the bar to the old league, from where ProcessShow
 * starts the run into the new one. The button leads to ProcessClose, which takes the reward
 * through PVPArenaFeature.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The player is in another league than when he last looked.</summary>
public sealed class PVPArenaLeagueChangedAlert(PVPArenaLeagueChange leagueChange, bool canTakeLeagueReward) : Alert
{
    public PVPArenaLeagueChange LeagueChange => leagueChange;
    /// <summary>
    /// Settled when the alert is made; the controller's Update therefore keeps asking the feature
    /// whether the reward is still pending.
    /// </summary>
    public bool CanTakeLeagueReward => canTakeLeagueReward;
}

/// <summary>The bar runs out of the old league and into the new one. Every way of closing takes the reward.</summary>
public sealed class PVPArenaLeagueChangedAlertController : SlidingAlertController<PVPArenaLeagueChangedAlert>
{
    const float Pause = .2f;
    const float LegTime = .5f;

    readonly Label title = null!;
    readonly Label titleText = null!;
    readonly Node rays = null!;
    readonly AddressableSpriteView leagueIcon = null!;
    readonly AddressableSpriteView pointsIcon = null!;
    readonly Label pointsText = null!;
    readonly PVPArenaLeagueBar leagueBar = null!;
    readonly Node rewardContainer = null!;
    readonly AddressableSpriteView rewardIcon = null!;
    readonly Node rewards = null!;
    readonly Node rewardTemplate = null!;
    readonly Button okButton = null!;
    readonly Label okButtonText = null!;

    static PVPArenaFeature Arena => VNGC.Features.Need<PVPArenaFeature>();
    /// <summary>
    /// False without an alert and after a fall, whatever the alert says about a reward.
    /// </summary>
    bool CanTakeReward => Alert is { LeagueChange.RisenUp: true, CanTakeLeagueReward: true };

    protected override void Created()
    {
        base.Created();
        okButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(PVPArenaLeagueChangedAlert alert)
    {
        var (change, texts) = (alert.LeagueChange, VNGC.Localization);
        var league = Arena.Configuration.GetLeague(change.CurrentLeague);
        var look = Arena.ViewConfiguration.GetLeagueViewConfiguration(change.CurrentLeague);
        title.Text = texts.Get(change.RisenUp ? "PVP_ARENA_LEAGUE_UP" : "PVP_ARENA_LEAGUE_DOWN");
        titleText.Text = $"{Arena.GetLeagueName(league.League)} {texts.Get("PVP_ARENA_LEAGUE_SUBNAME")}";
        rays.Active = change.RisenUp;
        leagueIcon.SetSprite(look.IconSprite);
        pointsIcon.SetSprite(Arena.ViewConfiguration.PointsIcon);
        // The last league has no end to reach, so the points stand alone there: "5230" in place of
        // "230/400".
        pointsText.Text =
            league.League == Arena.Configuration.LeagueCount
                ? $"{change.CurrentPoints}"
                : $"{change.CurrentPoints}/{league.Points}";
        leagueBar.Show(change.PreviousLeague, change.PreviousPoints);
        rewardContainer.Active = CanTakeReward;
        rewardIcon.SetSprite(look.LeagueRiseRewardSprite);
        rewards.Fill(
            league.RewardsJson,
            rewardTemplate,
            (view, json) => view.Need<RewardViewController>().Inject(json)
        );
        okButtonText.Text = texts.Get(CanTakeReward ? "PVP_ARENA_TAKE_REWARD" : "UNDERSTANDABLY");
    }

    /// <summary>With the season its reward is gone, too.</summary>
    protected override void Update()
    {
        if (CanTakeReward && !Arena.IsLeagueRewardPending(Alert.Needed().LeagueChange.CurrentLeague))
            Hide();
    }

    protected override void ProcessShow()
    {
        base.ProcessShow();
        AnimateProgress(Alert.Needed().LeagueChange);
    }

    protected override void ProcessClose() =>
        Answer(alert =>
        {
            // After a fall, or without a reward to take, closing does nothing more.
            if (!CanTakeReward)
                return;
            Arena.TakeLeagueReward(alert.LeagueChange.CurrentLeague);
            LeagueRewardViews.Drop(rewards);
        });

    void AnimateProgress(PVPArenaLeagueChange change)
    {
        var (rules, old, now) = (Arena.Configuration, change.PreviousLeague, change.CurrentLeague);
        // The end at which the old league is left: its upper one on a rise, its floor on a fall.
        // Say league 2 spans 200 to 400. Rising from 390 to 410, the bar runs 390 to 400, then in
        // league 3 from 400 to 410. Falling from 420 to 380, it runs 420 to 400, then in league 2
        // from 200 up to 380. Leagues jumped over are not shown.
        var edge = change.RisenUp ? rules.GetLeague(old).Points : rules.FloorOf(old);
        // The first wait lets the alert slide in before the bar moves. Switching the bar's league
        // has to be a step of its own between the two legs; called directly, it would change the
        // bar before the first leg had run.
        new Sequence(this)
            .Then(SlideTime + Pause)
            .Then(leagueBar.Run(old, change.PreviousPoints, edge, LegTime))
            .Then(() => leagueBar.Show(now, rules.FloorOf(now)))
            .Then(leagueBar.Run(now, rules.FloorOf(now), change.CurrentPoints, LegTime))
            .On(Loop.Real);
    }
}
