using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Makes units of those who are to become such: somebody wants one, and before the fight of the frame it is one.</summary>
sealed class UnitSpawnSystem : ISystem
{
    [With(typeof(UnitSpawn))]
    readonly Filter requests = null!;
    readonly LazyInject<HeroesManager> heroes = new();
    readonly World world = null!;

    public void Run() => requests.EachApart(this, static (system, unit) => system.Spawn(unit));

    void Spawn(Entity unit)
    {
        var (info, position, line) = unit.Get<UnitSpawn>();
        unit.Remove<UnitSpawn>();
        unit.Set<Position>(position);
        unit.Set(new AssignedLine(line));
        try
        {
            info.SetupEntity(unit, world);
        }
        catch
        {
            // half a unit would stand in everybody's way
            unit.Tag<Destroy>();
            throw;
        }
        if (heroes.OrNull?.GetStatValue(info.Id, StatKeys.Power) is > 0 and var power)
            unit.Set(new Power(power));
    }
}
