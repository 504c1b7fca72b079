using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Puts onto the field what a battle begins with, while no castle of the player stands yet.</summary>
abstract class SetUpFieldSystem : ISystem
{
    protected readonly LazyInject<BattleState> state = new();
    protected readonly LazyInject<LocationsController> locations = new();
    protected readonly World world = null!;

    [With(typeof(SpawnPlayerCycleTag))]
    readonly Filter cycle = null!;

    [With(typeof(MainPlayerCastleTag), typeof(PlayerTag)), Without(typeof(SummonedUnitTag))]
    readonly Filter castles = null!;

    public void Run()
    {
        if (cycle.Count > 0 && castles.Count == 0)
            SetUp();
    }

    protected abstract void SetUp();
}
