using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;

namespace Vendral.Game.App.State;

/// <summary>All that the game knows of its player, and of the battle that goes on. Found in the root "core".</summary>
public sealed class GameState
{
    public TutorialState TutorialState { get; } = new();
    public BattleState BattleState { get; } = new();
    public ActivitiesState ActivitiesState { get; } = new();
    public MetaState MetaState { get; } = new();
    public CurrenciesState CurrenciesState { get; } = new();
    public HeroesState HeroesState { get; } = new();
    public SlotsState SlotsState { get; } = new();
    public ObstaclesState ObstaclesState { get; } = new();
    public ManaState ManaState { get; } = new();
    public BuildingsState BuildingsState { get; } = new();
    public MineState MineState { get; } = new();
    public ChestsState ChestsState { get; } = new();
    public QuestsState QuestsState { get; } = new();

    /// <summary>Needs the balance files in the root "core".</summary>
    public void Init()
    {
        ActivitiesState.Init();
        MetaState.Init();
        CurrenciesState.Init();
        HeroesState.Init();
        SlotsState.Init();
        BattleState.Init(this);
        ManaState.Init();
        BuildingsState.Init();
        MineState.Init();
        ChestsState.Init();
        QuestsState.Init();
        DI.Add(this, "core");
        QuestsState.InitQuests();
    }
}
