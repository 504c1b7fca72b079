using R3;
using Vendral.Game.App.State;
using Vendral.Game.Meta;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>What the rest of the game asks of battles: whether one goes on, to begin and end it, its speed.</summary>
public sealed class BattleManager
{
    readonly ITimeManager timeManager = DI.Get<ITimeManager>("core")!;
    readonly BattleState battleState;
    readonly BattleCurrencyManager currencyManager;
    readonly StartBattleEventModule startEvents = new();
    readonly EndBattleEventModule endEvents = new();
    readonly Subject<int> onStartBattle = new();
    readonly Subject<int> onEndBattle = new();
    readonly Subject<Unit> onChangeCard = new();

    public BattleManager(GameState state)
    {
        battleState = state.BattleState;
        currencyManager = new();
        _ = new BattleUpgradeManager(currencyManager, battleState);
        _ = new CurrencyMultiplyManager(this, currencyManager, battleState);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattleManager), "Initialized");
    }

    /// <summary>From the start until the player is back in the hub: what the end screen pays counts, too.</summary>
    public bool IsBattle { get; private set; }

    /// <summary>Both with the location.</summary>
    public Observable<int> OnStartBattle => onStartBattle;
    public Observable<int> OnEndBattle => onEndBattle;

    /// <summary>The player has placed a card.</summary>
    public Observable<Unit> OnChangeCard => onChangeCard;

    public void StartBattle(int locationIndex)
    {
        if (IsBattle)
            return;
        IsBattle = true;
        currencyManager.Init();
        onStartBattle.OnNext(locationIndex);
        startEvents.OnEvent();
    }

    public void EndBattle()
    {
        if (!IsBattle)
            return;
        onEndBattle.OnNext(battleState.BattleInfo!.CurrentLocation);
        IsBattle = false;
        endEvents.OnEvent();
    }

    public void ChangeCard() => onChangeCard.OnNext(Unit.Default);

    public void SetBattleSpeed(int index)
    {
        battleState.SetBattleSpeed(index);
        timeManager.SetTimeScale(battleState.BattleSpeed.Value);
    }
}
