using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Time;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// What the rest of the game asks of battles: whether one goes on, to begin, pause and end it, its speed. Found in the
/// root "core".
/// </summary>
public sealed class BattleManager : IDisposable
{
    /// <summary>No place among the speeds of the settings, which means the usual one.</summary>
    const int UsualSpeed = -1;

    readonly ITimeManager timeManager = DI.Need<ITimeManager>();
    readonly BattleState battleState;
    readonly BattleSpeedInfo speedInfo;
    readonly ShopState shop;
    readonly ActivitiesState activities;
    readonly BattleCurrencyManager currencyManager;
    readonly StartBattleEventModule startEvents = new();
    readonly EndBattleEventModule endEvents = new();
    readonly Subject<int> onStartBattle = new();
    readonly Subject<int> onEndBattle = new();
    readonly Subject<int> onShowLocation = new();
    readonly Subject<int> onResetLocation = new();
    readonly Subject<Unit> onCloseLocation = new();
    readonly Subject<Unit> onGiveUp = new();
    readonly Subject<Unit> onEnemiesDead = new();
    readonly Subject<Unit> onChangeCard = new();
    readonly HashSet<object> pauses = [];
    readonly CompositeDisposable disp = [];

    public BattleManager(GameState state)
    {
        battleState = state.BattleState;
        speedInfo = state.MetaState.BattleSpeedInfo;
        shop = state.ShopState;
        activities = state.ActivitiesState;
        currencyManager = new();
        _ = new BattleUpgradeManager(currencyManager, battleState);
        _ = new CurrencyMultiplyManager(this, currencyManager, battleState);
        if (DI.Need<BattleRewardConfig>().UseSpeedX2Timer)
            timeManager.OnTick.Subscribe(OnTick).AddTo(disp);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattleManager), "Initialized");
    }

    /// <summary>From the start until the player leaves the end screen: what that pays counts, too.</summary>
    public bool IsBattle { get; private set; }

    /// <summary>
    /// The battle is fought over a wave that was won before. It pays gold and nothing else, costs no points, and no event
    /// or quest counts it, so that nobody gains by easy waves what the next one is for.
    /// </summary>
    public bool IsRehearsal { get; private set; }

    public bool IsPausing => pauses.Count > 0;

    /// <summary>Both with the location.</summary>
    public Observable<int> OnStartBattle => onStartBattle;
    public Observable<int> OnEndBattle => onEndBattle;

    /// <summary>What the <see cref="LocationMode"/> is asked for.</summary>
    public Observable<int> OnShowLocation => onShowLocation;
    public Observable<int> OnResetLocation => onResetLocation;
    public Observable<Unit> OnCloseLocation => onCloseLocation;

    public Observable<Unit> OnGiveUp => onGiveUp;

    /// <summary>The end screen has come up.</summary>
    public Observable<Unit> OnEnemiesDead => onEnemiesDead;

    /// <summary>The player has placed a card.</summary>
    public Observable<Unit> OnChangeCard => onChangeCard;

    /// <summary>Does nothing while a battle goes on.</summary>
    public void StartBattle(int locationIndex)
    {
        if (IsBattle)
            return;
        IsBattle = true;
        IsRehearsal = activities.Storyline.IsRehearsal(locationIndex);
        currencyManager.Init();
        onStartBattle.OnNext(locationIndex);
        startEvents.OnEvent();
    }

    /// <summary>The battle is lost, and the end screen follows.</summary>
    public void GiveUp() => onGiveUp.OnNext(Unit.Default);

    /// <summary>The result stands: quests count the battle now, so that it is saved with all else that it changed.</summary>
    public void CountForQuests() => endEvents.OnEvent();

    /// <summary>Leads from the end screen back to the hub.</summary>
    public void EndBattle()
    {
        if (!IsBattle)
            return;
        onEndBattle.OnNext(battleState.BattleInfo.Needed().CurrentLocation);
        Leave();
    }

    /// <summary>
    /// The enemies of this battle whom neither an earlier wave nor an opponent had, nor the player himself has. It tells them
    /// once, and never in the first act.
    /// </summary>
    public List<KnownEnemy> CheckNewEnemies()
    {
        var (battle, location) = (battleState.BattleInfo.Needed(), activities.Storyline.CurrentLocation);
        var isNextWave = battle.Location == location && battle.CurrentWave == location.CurrentWave;
        if (!isNextWave || battle.CurrentLocation == 0 || location.IsShowedNewEnemies)
            return [];
        location.ShowedNewEnemies();
        return activities
            .Storyline.GetKnownEnemies()
            .FindAll(enemy => enemy.IsNew && !battleState.IsKnownByCard(enemy));
    }

    /// <summary>Shows the place of the next battle without a fight.</summary>
    public void OpenLocation() => onShowLocation.OnNext(activities.Storyline.GetNextLocation());

    /// <summary>Sets the open location up anew, or another in its place.</summary>
    public void ResetLocation(int locationIndex) => onResetLocation.OnNext(locationIndex);

    public void CloseLocation() => onCloseLocation.OnNext(Unit.Default);

    public void EnemiesDead() => onEnemiesDead.OnNext(Unit.Default);

    public void ChangeCard() => onChangeCard.OnNext(Unit.Default);

    /// <summary>Stops the time until the answer is disposed or the battle is left. It runs when nobody holds it.</summary>
    /// <param name="by">For the log.</param>
    public IDisposable HoldPause(string by)
    {
        DebugUtils.Log(nameof(BattleManager), $"PauseGame: {by}");
        var hold = new object();
        pauses.Add(hold);
        UpdateTimeScale();
        return Disposable.Create(() =>
        {
            if (pauses.Remove(hold))
                UpdateTimeScale();
        });
    }

    /// <summary>During a pause it counts from its end.</summary>
    public void SetBattleSpeed(int index)
    {
        battleState.SetBattleSpeed(index);
        UpdateTimeScale();
    }

    public void InitBattleSpeed() => SetBattleSpeed(UsualSpeed);

    public void Dispose() => disp.Dispose();

    /// <summary>No battle goes on any more, whether it was fought or could not begin.</summary>
    internal void Leave()
    {
        IsBattle = IsRehearsal = false;
        pauses.Clear();
        InitBattleSpeed();
    }

    void UpdateTimeScale() => timeManager.SetTimeScale(IsPausing ? 0 : battleState.BattleSpeed.Value);

    /// <summary>Bought speed is used up in real time. A subscriber keeps his.</summary>
    void OnTick(float delta)
    {
        if (IsPausing || !IsBattle || !speedInfo.IsActive || shop.HasSubscription)
            return;
        speedInfo.TickTimer(delta);
        if (speedInfo.Timer > 0)
            return;
        speedInfo.ResetTimer();
        speedInfo.SetSpeedState(false);
        InitBattleSpeed();
    }
}
