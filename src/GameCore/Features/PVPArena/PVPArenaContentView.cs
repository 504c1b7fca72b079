/*
 * Draws one arena state: the league's look, the points, the victories, the energy and one main
 * button. Inject must run before SetData, which reads the configuration through Arena. SetData
 * chooses what is seen, then hands the points to ShowPoints and the energy to ShowEnergy. Clicks
 * only leave as events, so the owner of the view decides what they do. Update polls the league
 * reward mark alone; the main buttons wait for the next SetData.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The player's league on its colour, and the one big button: to attack, to take the chest or to buy energy.</summary>
public sealed class PVPArenaContentView : Component
{
    const float RunDelay = .3f;
    const float RunTime = .8f;

    readonly FlatColour backgroundImage = null!;
    readonly AddressableSpriteView currentLeagueImage = null!;
    readonly Label leagueText = null!;
    readonly PVPArenaLeagueBar leagueBar = null!;
    readonly Node lastLeaguePointsContainer = null!;
    readonly Label lastLeaguePointsText = null!;
    readonly AddressableSpriteView[] pointsImage = [];

    /// <summary>The shield, and a button that says so.</summary>
    readonly Button mainLeaguesButton = null!;
    readonly Button secondLeaguesButton = null!;
    readonly Node leagueRewardMark = null!;
    readonly Button historyButton = null!;
    readonly PVPArenaVictoriesView victories = null!;
    readonly Button takeRewardButton = null!;
    readonly AddressableSpriteView rewardImage = null!;
    readonly Button attackButton = null!;
    readonly Button buyEnergyButton = null!;

    /// <summary>An advertisement would bring some.</summary>
    readonly Node adsMark = null!;
    readonly Node energyContainer = null!;
    readonly AddressableSpriteView[] energyIcon = [];
    readonly Label energyText = null!;
    readonly Countdown energyTimer = null!;
    PVPArenaFeature? arena;
    (int League, int Points)? shown;

    public event Block? Attacking;
    public event Block? TakingReward;
    public event Block? PurchasingEnergy;
    public event Block? HistorySelected;
    public event Block? LeaguesSelected;

    PVPArenaFeature Arena => arena.Needed();

    /// <summary>
    /// These icons and the history button depend on the configuration alone, so they are set here
    /// and not with every state.
    /// </summary>
    public void Inject(PVPArenaFeature arena)
    {
        this.arena = arena;
        Array.ForEach(pointsImage, image => image.SetSprite(arena.ViewConfiguration.PointsIcon));
        Array.ForEach(energyIcon, image => image.SetSprite(arena.ViewConfiguration.BattleIcon));
        historyButton.Node.Active = arena.Configuration.BattleHistoryEnabled;
    }

    public void SetData(PVPArenaState state, PVPArenaEnergyState? energy)
    {
        var look = Arena.ViewConfiguration.GetLeagueViewConfiguration(state.PlayerLeague);
        backgroundImage.Colour = look.BgColor;
        currentLeagueImage.SetSprite(look.IconSprite);
        rewardImage.SetSprite(look.RewardSprite);
        leagueText.Localize("PVP_ARENA_LEAGUE_NOW", data: Arena.GetLeagueName(state.PlayerLeague));
        ShowPoints(state.PlayerLeague, state.PlayerPoints);
        victories.SetData(Arena, look);

        // A waiting chest hides both other buttons; without one, HasEnergy chooses between
        // attacking and buying. So one of the three is seen at a time.
        var isChestWaiting = Arena.CanTakeReward && Arena.Configuration.RewardForVictories;
        takeRewardButton.Node.Active = isChestWaiting;
        attackButton.Node.Active = Arena.HasEnergy && !isChestWaiting;
        buyEnergyButton.Node.Active = !Arena.HasEnergy && !isChestWaiting;
        // Null tells ShowEnergy to hide the counter: where battles cost nothing, and while the
        // chest has the button's place.
        ShowEnergy(Arena.InfiniteEnergy || isChestWaiting ? null : energy);
    }

    protected override void Created()
    {
        attackButton.Clicked += () => Attacking.SafeInvoke();
        takeRewardButton.Clicked += () => TakingReward.SafeInvoke();
        buyEnergyButton.Clicked += () => PurchasingEnergy.SafeInvoke();
        historyButton.Clicked += () => HistorySelected.SafeInvoke();
        // Both league buttons raise the same event, so a subscriber cannot tell which was pressed.
        mainLeaguesButton.Clicked += () => LeaguesSelected.SafeInvoke();
        secondLeaguesButton.Clicked += () => LeaguesSelected.SafeInvoke();
    }

    /// <summary>League rewards are taken in windows above this page.</summary>
    protected override void Update() => leagueRewardMark.Active = arena is { CanTakeLeagueReward: true };

    /// <summary>The bar runs on from where the player last saw it.</summary>
    void ShowPoints(int league, int points)
    {
        // SetData may come again with nothing new; leaving here keeps a running bar from starting
        // over.
        if (shown == (league, points))
            return;
        shown = (league, points);
        // With a LeagueCount of 10, league 9 still has the bar and league 10 shows only the
        // number.
        var isLast = league >= Arena.Configuration.LeagueCount;
        (leagueBar.Node.Active, lastLeaguePointsContainer.Active) = (!isLast, isLast);
        lastLeaguePointsText.Text = $"{points}";
        // The start is capped by the league's Points: with Points at 100, a last value of 80
        // starts at 80 and one of 130 at 100. Without a last value the current points take its
        // place.
        var from = Math.Min(Arena.LastShownPoints ?? points, Arena.Configuration.GetLeague(league).Points);
        // Must follow the line above, which needs the old value. It is kept on the feature, so it
        // outlives this view.
        Arena.LastShownPoints = points;
        Tween.Stop(leagueBar);
        leagueBar.Show(league, from);
        leagueBar.Run(league, from, points, RunTime).Delay(RunDelay).On(Loop.Real);
    }

    void ShowEnergy(PVPArenaEnergyState? energy)
    {
        energyContainer.Active = energy != null;
        if (energy == null)
            return;
        adsMark.Active = energy.CanPurchaseForAds;
        energyText.Text = $"{energy.CurrentEnergy}/{energy.MaxEnergy}";
        energyTimer.Node.Active = energy.EnergyRegenTime != null;
        // The time left is a function that subtracts the clock at each call, so it shrinks without
        // a new SetData.
        if (energy.EnergyRegenTime is { } next)
            energyTimer.Run(() => next - TimeModule.ActualTime);
    }
}
