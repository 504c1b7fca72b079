using R3;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Bonuses;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Battle.Speed;
using Vendral.Game.UI.Battle.Towers;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>All that lies over the battlefield while the player fights.</summary>
public sealed class BattleCanvas : UICanvas, ITutorialTarget
{
    readonly UIButton back = null!;
    readonly CameraPositionContainer castlePositionContainer = null!;
    readonly SpawnBuildingsListener listener = null!;
    readonly SpawnBuildingsContainer spawnBuildingsContainer = null!;
    readonly UpgradeBuildingsContainer upgradeBuildingsContainer = null!;
    readonly RemoveObstaclesContainer removeObstaclesContainer = null!;
    readonly HealthContainer healthPlayerContainer = null!;
    readonly HealthContainer healthEnemyContainer = null!;
    readonly Label playerNickname = null!;
    readonly Label enemyNickname = null!;
    readonly ManaContainer manaContainer = null!;
    readonly FieldSpace fieldSpace = null!;
    readonly DamageInfoContainer damageInfoContainer = null!;
    readonly BattleRewardsLayer rewardsLayer = null!;
    readonly BattleSpeedContainer speedContainer = null!;
    readonly WaveContainer waveContainer = null!;
    readonly BossContainer bossContainer = null!;
    readonly BombWarning bombWarning = null!;
    readonly CastleAlarm castleAlarm = null!;
    readonly UpgradesButton upgradesButton = null!;
    readonly UpgradesPanel upgrades = null!;
    readonly BonusContainer bonusContainer = null!;
    readonly SpawnHeroContainer spawnHeroContainer = null!;
    readonly HintSpot hintSpot = null!;
    readonly StarCall starCall = null!;
    readonly FieldTips fieldTips = null!;
    readonly Node manaRushShadow = null!;
    readonly BattleTimer timer = null!;
    readonly LazyInject<TutorialController> tutorial = new();
    CardPlacement placement = null!;
    bool hasCheckedEnemies;
    bool hasExplainedDrops;

    public override async Task Init()
    {
        await base.Init();
        var game = DI.Need<IGameController>();
        var (world, battle) = (game.World, game.State.BattleState);
        var isFirstBattle = tutorial.Value.CompletedEpisodesCount == 0;
        var popups = Node.Need<BattlePopups>();
        popups.Init(disp);
        placement = new(world);

        (hasCheckedEnemies, hasExplainedDrops) = (false, false);
        manaRushShadow.Active = false;
        timer.Init(world);
        timer.OnStartManaRush.Subscribe(_ => StartManaRush()).AddTo(disp);
        waveContainer.Init(battle.BattleInfo.Needed(), disp);
        bossContainer.Init(world);

        healthPlayerContainer.Init(world, isPlayer: true);
        DI.Need<BonusManager>().OnAddHP.Subscribe(_ => healthPlayerContainer.Refresh()).AddTo(disp);
        healthEnemyContainer.Init(world, isPlayer: false);
        playerNickname.Text = DI.Need<PlayerManager>().ValidatedNickname;
        enemyNickname.Text = isFirstBattle ? VNGC.Localization.Get("TRAINER") : DI.Need<ArenaManager>().OpponentName;
        bombWarning.Init(enemyNickname.Text, placement);
        castleAlarm.Init(world);

        manaContainer.Init(placement);
        spawnHeroContainer.Init(world);
        listener.Init(world, spawnBuildingsContainer.IsCardWanted, starCall.FindPointed);
        listener.OnClick.Subscribe(Explain).AddTo(disp);
        spawnBuildingsContainer.Init(battle.PlayerArmy.Needed(), placement, listener, router, disp);
        spawnBuildingsContainer.OnObjection.Subscribe(fieldTips.Say).AddTo(disp);
        upgradeBuildingsContainer.Init(world, listener.OnClick, disp);
        removeObstaclesContainer.Init(world, listener.OnClick, disp);
        CloseWhenPlayerTurnsAway(upgradeBuildingsContainer, removeObstaclesContainer);
        CloseWhenPlayerTurnsAway(removeObstaclesContainer, upgradeBuildingsContainer);
        upgradesButton.Init(disp);
        upgrades.Init(router, disp);
        upgradesButton.OnClick.Subscribe(_ => upgrades.Toggle()).AddTo(disp);
        fieldSpace.Init(removeObstaclesContainer, bombWarning);
        damageInfoContainer.Init(fieldSpace);
        disp.Add(damageInfoContainer);
        rewardsLayer.Init(fieldSpace, disp);
        speedContainer.Init(router, disp);
        bonusContainer.Init(disp);
        popups.Set(BattlePopup.NewEnemies, () => !hasCheckedEnemies, AnnounceNewEnemies);
        popups.Set(BattlePopup.Lesson, () => tutorial.Value.IsLessonDue, Teach);
        popups.Set(BattlePopup.DropLine, HasDropToExplain, ExplainDrops);

        back.OnClick.Subscribe(_ => Pause()).AddTo(disp);
        router.CurrentRout.Subscribe(ComeOnTop).AddTo(disp);
        LearnFrom(upgradesButton.OnClick, TutorialTriggerKey.SpendIron);
        rewardsLayer.Drops.OnCollect.Subscribe(_ => fieldTips.Hide()).AddTo(disp);
        LearnFrom(rewardsLayer.Drops.OnCollect, TutorialTriggerKey.TapDrop);
        LearnFrom(removeObstaclesContainer.OnOpened, TutorialTriggerKey.SelectObstacle);
        LearnFrom(listener.OnUnitClick.AsUnitObservable(), TutorialTriggerKey.UseUltimate);
        starCall.Init(FindLine(TutorialTriggerKey.UseUltimate));
        listener.OnUnitClick.Subscribe(_ => starCall.Init(null)).AddTo(disp);
        LearnFrom(speedContainer.OnAlertOpen, TutorialTriggerKey.ShowSpeed);
    }

    public override bool OnBackPress()
    {
        if (upgrades.IsInSight)
        {
            upgrades.Close();
            SayHowToPause();
        }
        else if (back.Node.ActiveInTree)
            Pause();
        return true;
    }

    /// <summary>Null as long as the thing is not there to be seen, or the player looks at something else.</summary>
    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key switch
        {
            TutorialTriggerKey.SelectFighter => spawnBuildingsContainer.FindButton(ArmyInfo.TutorialHero),
            TutorialTriggerKey.SpendIron when upgradesButton.HasEarnedAnUpgrade => upgradesButton,
            TutorialTriggerKey.TapDrop when rewardsLayer.Drops.Landed != null => rewardsLayer.Drops.GetTriggerTarget(
                key
            ),
            TutorialTriggerKey.UseUltimate when listener.ReadyUnits.FirstOrDefault(HasStarInSight) is { } figure =>
                hintSpot.OverFigure(figure, () => spawnBuildingsContainer.OpenStartSkillScreen(figure)),
            TutorialTriggerKey.SelectObstacle => removeObstaclesContainer.FindAffordable(),
            TutorialTriggerKey.ShowBuildingPoint => hintSpot.OverOneOf(
                placement.PointsWonByFigures(),
                DI.Need<IGameController>().World
            ),
            TutorialTriggerKey.ShowBomb when bombWarning.Area is { } area => hintSpot.Over(area),
            TutorialTriggerKey.ShowWave when waveContainer.HasBoss => hintSpot.Over(waveContainer.Area),
            TutorialTriggerKey.ShowSpeed when speedContainer.IsForSale => hintSpot.Over(speedContainer.Area),
            _ => null,
        };

    /// <summary>The battle goes on. A lesson or a choice stops it by itself.</summary>
    bool CanPause =>
        back.Node.ActiveInTree
        && !router.IsLoadingActive
        && DI.Need<BattleController>() is { IsDecided: false, Manager.IsPausing: false };

    protected override void Update()
    {
        // the window may change its shape
        castlePositionContainer.Init();
        // the way out opens as soon as the tutorial lets go of the player
        back.Node.Active = !tutorial.Value.IsActive;
        // a boss's bar takes its place
        waveContainer.HasTitle = !bossContainer.IsShown;
        // nobody loses a battle that he does not see. It is asked here, not as he turns away: he may be back in the same frame,
        // or have left before the battle went on
        if (Device.MayBeUnseen && CanPause)
        {
            // one pause is enough, also for who then plays on with the mouse alone
            Device.TurnBack();
            Pause();
        }
        if (starCall.IsNeeded)
            // it would hide what is said of a bomb
            starCall.Show(
                router.CurrentRout.Value == this && !tutorial.Value.IsExplaining && !bombWarning.Marks.Any()
                    ? listener.FindStarred(starCall.Figure)
                    : null
            );
    }

    /// <summary>No number rises before it: a lesson would stop that there.</summary>
    bool HasStarInSight(UnitViewController figure) =>
        figure.Star is { } star && !fieldSpace.HasNumber(fieldSpace.ToLocal(star));

    void LearnFrom(Observable<Unit> deed, TutorialTriggerKey subject) =>
        deed.Subscribe(_ => DI.Need<GameState>().TutorialState.LearnByDoing(subject)).AddTo(disp);

    void AnnounceNewEnemies()
    {
        hasCheckedEnemies = true;
        if (DI.Need<BattleManager>().CheckNewEnemies() is { Count: > 0 } enemies)
            router.OpenOverBattle(
                RoutKeys.Alerts.newEnemyAlert,
                (RoutArgKeys.Alerts.NewEnemyAlert.newEnemies, enemies)
            );
    }

    void Teach()
    {
        tutorial.Value.TeachInBattle(this);
        // he can pick up none while he reads
        if (tutorial.Value.IsExplaining)
            rewardsLayer.Drops.StopTimers();
    }

    bool HasDropToExplain() =>
        !hasExplainedDrops && rewardsLayer.Drops.Landed is { } drop && !starCall.IsNear(drop.Node);

    /// <summary>With the first one of each battle, until the player has taken one; in few words, which do not stop the fight.</summary>
    void ExplainDrops()
    {
        hasExplainedDrops = true;
        if (FindLine(TutorialTriggerKey.TapDrop) is { } line)
            fieldTips.Explain(line.Text, rewardsLayer.Drops.Landed.Needed().Node);
    }

    /// <summary>What is still to be said of a subject without a lesson; null for a player who knows it.</summary>
    static TutorialStepData? FindLine(TutorialTriggerKey subject)
    {
        var state = DI.Need<GameState>();
        return state.TutorialState.FindLine(subject, state.ActivitiesState.Storyline.BattleCount);
    }

    /// <summary>Who taps a place where figures can begin means that, also with one of them before it.</summary>
    void Explain(Vector2 tapped)
    {
        // the first one may have fired a star
        if (Input.IsSecondClick || spawnBuildingsContainer.TryPlayWanted(tapped))
            return;
        var place = placement.PointAt(tapped);
        if (place is not (_, true) && listener.FindWaiting(tapped) is { } figure)
            ExplainWait(figure);
        else if (place is var (point, _) && WhyEmpty(tapped) is var reason)
            fieldTips.Say(new(reason, point, () => WhyEmpty(tapped) == reason));
    }

    /// <summary>Says why the ultimate skill of a tapped figure does not begin.</summary>
    void ExplainWait(UnitViewController figure)
    {
        var body = figure.GetSize();
        if (WhyWaits(figure) is { } reason)
            fieldTips.Say(reason, new(body.Centre.X, body.Top), () => WhyWaits(figure) == reason);
    }

    /// <summary>Null for one whose skill could begin, or who has fallen.</summary>
    static string? WhyWaits(UnitViewController figure) =>
        figure.Star != null || !figure.HasManualSkill || figure.Entity.IsDead() ? null
        : figure.IsManualSkillCharged ? "ULTIMATE_NOBODY"
        : "ULTIMATE_CHARGES";

    /// <summary>What the building point at a place waits for that was tapped without a card, or after one that is too dear.</summary>
    string WhyEmpty(Vector2 place) =>
        spawnBuildingsContainer.LacksMana ? "BATTLE_NO_MANA"
        : placement.PointAt(place) is (_, true) ? "BATTLE_PLACE_CARD"
        : "BATTLE_PLACE_AHEAD";

    /// <summary>To a card or any other screen, to a figure, to the upgrades, or to a thing of the other kind.</summary>
    void CloseWhenPlayerTurnsAway(FieldButtons buttons, FieldButtons others) =>
        Observable
            .Merge(
                router.CurrentRout.AsUnitObservable(),
                listener.OnUnitClick.AsUnitObservable(),
                upgradesButton.OnClick,
                others.OnOpened
            )
            .Subscribe(_ => buttons.OnSelectedChanged(null))
            .AddTo(disp);

    void ComeOnTop(RoutContainer? screen)
    {
        // what was said before would stand among the places for a card
        fieldTips.Hide();
        (screen as BattleOverlay)?.Escaped = SayHowToPause;
    }

    /// <summary>Who pressed Escape to pause would believe that he has. Open upgrades take the next one, too.</summary>
    void SayHowToPause()
    {
        if (!upgrades.WillBeInSight)
            fieldTips.Say("BATTLE_GOES_ON", spawnBuildingsContainer.Node);
    }

    void StartManaRush()
    {
        manaRushShadow.Active = true;
        DI.Need<IMusicManager>().Play(MusicKeys.battleRush);
    }

    void Pause() => router.OpenOverBattle(RoutKeys.Battle.pause);
}
