using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Battle.Bonuses;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Battle.Towers;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>All that comes over a battle by itself. Of those that are due, the first comes.</summary>
public enum BattlePopup
{
    // these hide the stage, where drops would fade unseen
    NewEnemies,
    Encore,

    // this one only stops the battle
    Lesson,

    // and this one not even that
    DropLine,
}

/// <summary>
/// Leaves a battle in the player's hands: what comes over it by itself waits here until he is free, or it would take the
/// click that he meant for something else. Found in the root "core".
/// </summary>
public sealed class BattlePopups : Component
{
    /// <summary>Seconds for which a player looks at what he has opened, or bought, before he clicks on.</summary>
    const float ReadingTime = 5;

    /// <summary>Seconds between the clicks of one move, and between quick moves.</summary>
    const float Beat = .8f;

    /// <summary>Seconds for which a pointer stands still that is not on its way to a card.</summary>
    const float Halt = .2f;

    /// <summary>Seconds after the last click from which a pointer that never stands still is not on its way either.</summary>
    const float Stroll = 2;

    readonly BossContainer bossContainer = null!;
    readonly BattleTimer timer = null!;
    readonly BattleRewardsLayer rewardsLayer = null!;
    readonly BonusContainer bonusContainer = null!;
    readonly UpgradesButton upgradesButton = null!;
    readonly UpgradeBuildingsContainer upgradeBuildingsContainer = null!;
    readonly RemoveObstaclesContainer removeObstaclesContainer = null!;
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<BattleController> battle = new();
    readonly LazyInject<TutorialController> tutorial = new();
    readonly SortedList<BattlePopup, (Func<bool> IsDue, Action Open)> popups = [];
    double choseAt;

    /// <summary>The battle is undecided, and its own screen takes the player's clicks.</summary>
    public bool IsFieldOpen =>
        router.Value is { IsLoadingActive: false, CurrentRout.Value: BattleCanvas }
        && !battle.Value.IsDecided
        && (!battle.Value.Manager.IsPausing || bonusContainer.IsEntering);

    /// <summary>Nothing else asks for him, and he neither makes a move nor looks at something.</summary>
    public bool IsPlayerFree =>
        IsFieldOpen
        && !battle.Value.Manager.IsPausing
        && !tutorial.Value.IsActive
        && HasFreeHands
        && !IsLooking
        && !VNGC.Features.Alerts().HasAlertInSight
        && !VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.HasPanelInSight;

    /// <summary>The battle may make a new offer, also at its peak: it may be what saves the player.</summary>
    public bool IsFreeForOffer => IsPlayerFree && !HasDrops && !(Next < BattlePopup.Encore);

    BattlePopup? Next
    {
        get
        {
            for (var i = 0; i < popups.Count; i++)
                if (popups.GetValueAtIndex(i).IsDue() && popups.GetKeyAtIndex(i) is var popup && MayCome(popup))
                    return popup;
            return null;
        }
    }

    bool HasDrops => rewardsLayer.Drops.IsFading;

    static bool HasFreeHands => Input.Rest > (Input.Stillness > Halt ? Beat : Stroll);

    /// <summary>
    /// At a boss who comes or has just fallen, at a banner, or at the upgrades, a tower or an obstacle that he has opened.
    /// </summary>
    bool IsLooking =>
        bossContainer.IsEntering
        || bossContainer.HasJustFallen
        || timer.IsAnnouncing
        || Loop.Real.Now - choseAt < ReadingTime;

    /// <summary>For each battle.</summary>
    public void Init(CompositeDisposable disp)
    {
        popups.Clear();
        choseAt = double.NegativeInfinity;
        Observable
            .Merge(
                upgradesButton.OnClick,
                DI.Need<BattleUpgradeManager>().OnUpgrade.AsUnitObservable(),
                upgradeBuildingsContainer.OnOpened,
                removeObstaclesContainer.OnOpened
            )
            .Subscribe(_ => choseAt = Loop.Real.Now)
            .AddTo(disp);
        DI.Add(this, "core");
    }

    /// <param name="isDue">Asked often, so it makes no garbage.</param>
    /// <param name="open">In the same call, unless there is nothing to say after all.</param>
    public void Set(BattlePopup popup, Func<bool> isDue, Action open) => popups[popup] = (isDue, open);

    /// <summary>The battle's own step comes before it, the hand of cards and all else on this screen after it.</summary>
    protected override void Update()
    {
        if (popups.Count > 0 && IsPlayerFree && Next is { } next)
            popups[next].Open();
    }

    /// <summary>Whoever stops the battle at its peak spoils it.</summary>
    bool MayCome(BattlePopup popup) =>
        popup switch
        {
            BattlePopup.DropLine => true,
            BattlePopup.Lesson => !battle.Value.IsAtItsPeak,
            _ => !battle.Value.IsAtItsPeak && !HasDrops,
        };
}
