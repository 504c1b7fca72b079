/*
 * Creates the state objects once and brings them up in a fixed order. States such as
 * BuildingsState register with the save manager during their Init, or read an empty record if
 * there is none. Only after that is this object added to the root "core", and the quests are set
 * up last.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>All that the game knows of its player, and of the battle that goes on. Found in the root "core".</summary>
public sealed class GameState
{
    /// <summary>
    /// The objects exist from construction, but hold only their defaults until Init has run; before
    /// it, for example, BuildingsState has no towers.
    /// </summary>
    public TutorialState TutorialState { get; } = new();
    public BattleState BattleState { get; } = new();
    public ActivitiesState ActivitiesState { get; } = new();
    public MetaState MetaState { get; } = new();
    public CurrenciesState CurrenciesState { get; } = new();
    public MineState MineState { get; } = new();
    public HeroesState HeroesState { get; } = new();
    public SlotsState SlotsState { get; } = new();
    public OffersState OffersState { get; } = new();
    public BuildingsState BuildingsState { get; } = new();
    public ObstaclesState ObstaclesState { get; } = new();
    public ManaState ManaState { get; } = new();
    public ChestsState ChestsState { get; } = new();
    public QuestsState QuestsState { get; } = new();
    public ShopState ShopState { get; } = new();
    public TimeState TimeState { get; } = new();
    public PlayerState PlayerState { get; } = new();
    public OfflineState OfflineState { get; } = new();
    public HubState HubState { get; } = new();
    public LiveState LiveState { get; } = new();

    /// <summary>Reads all that was saved. Needs the balance files in the root "core".</summary>
    public void Init()
    {
        QuestsState.Init();
        ShopState.Init();
        ActivitiesState.Init();
        MetaState.Init();
        CurrenciesState.Init();
        MineState.Init();
        TimeState.Init();
        PlayerState.Init();
        HeroesState.Init();
        SlotsState.Init();
        OffersState.Init();
        // Receives this object directly, as it is not yet registered in the root. At this point
        // the states initialised further down, such as BuildingsState, have not been read.
        BattleState.Init(this);
        BuildingsState.Init();
        ObstaclesState.Init();
        ManaState.Init();
        OfflineState.Init();
        ChestsState.Init();
        TutorialState.Init();
        HubState.Init();
        LiveState.Init();
        // Comes before InitQuests, so that the quests are set up with the registered object and
        // the states above already initialised.
        DI.Add(this, "core");
        QuestsState.InitQuests();
    }
}
