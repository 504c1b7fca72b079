using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Brings units to the invoker's side, round the selected targets in turn or round itself. They are as strong as its
/// card says, and go with it.
/// </summary>
public sealed class SummonUnitAction : ActionComponent<SummonUnitTask>, ISummonAction
{
    public UnitBlueprintData Unit { get; init; } = null!;

    /// <summary>On each lane, if it is for all of them.</summary>
    public int Count { get; init; } = 1;

    /// <summary>Seconds.</summary>
    public float Lifetime { get; init; }
    public bool SpawnToAllLines { get; init; }

    /// <summary>They come without their ultimate skill.</summary>
    public bool UltimateDisable { get; init; }
    public float RadiusSpawnMin { get; init; }
    public float RadiusSpawnMax { get; init; }
    public float SpawnOffsetX { get; init; }
    public float SpawnOffsetY { get; init; }

    protected override SummonUnitTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Unit))
        {
            Count = overrides.GetValue(this, Count),
            Lifetime = overrides.GetValue(this, Lifetime),
            SpawnToAllLines = overrides.GetValue(this, SpawnToAllLines),
            UltimateDisable = overrides.GetValue(this, UltimateDisable),
            RadiusSpawnMin = overrides.GetValue(this, RadiusSpawnMin),
            RadiusSpawnMax = overrides.GetValue(this, RadiusSpawnMax),
            Offset = new(overrides.GetValue(this, SpawnOffsetX), overrides.GetValue(this, SpawnOffsetY)),
        };
}

public sealed class SummonUnitTask(UnitBlueprintData blueprint) : ActionTask, INeedsNoTargets
{
    readonly LazyInject<LocationsController> locations = new();
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<BuildingsManager> towers = new();
    readonly LazyInject<WatchPosts> posts = new();

    public int Count { get; init; }
    public float Lifetime { get; init; }
    public bool SpawnToAllLines { get; init; }
    public bool UltimateDisable { get; init; }
    public float RadiusSpawnMin { get; init; }
    public float RadiusSpawnMax { get; init; }
    public Vector2 Offset { get; init; }

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var summoned = new List<Entity>();
        if (SpawnToAllLines)
            for (var line = 0; line < locations.Value.Lines.Count; line++)
                Summon(invoker, skill, line, locations.Value.Lines[line].EnemyCastlePoint.World.Y, summoned);
        else
            Summon(
                invoker,
                skill,
                skill.GetChosenPoint() == null ? invoker.Get<AssignedLine>().Value : skill.Get<ManualActivation>().Line,
                null,
                summoned
            );
        if (summoned.Count > 0)
            invoker.Set(new HaveSummonTag(summoned));
        return true;
    }

    /// <param name="height">That of the lane; null for that of the target.</param>
    void Summon(Entity invoker, Entity skill, int line, float? height, List<Entity> summoned)
    {
        for (var i = 0; i < Count; i++)
        {
            var place = skill.GetChosenPoint() ?? skill.SummonTarget(invoker, i).Get<Position>();
            var unit = skill.World.CreateEntity(EntityType.Battle);
            unit.Set(new AssignedLine(line));
            unit.Set<Position>(new Vector2(place.X, height ?? place.Y) + Offset + GetRandomOffset());
            unit.BecomeSummon(blueprint, invoker);
            Strengthen(unit, invoker);
            var lifetime = new Lifetime(Lifetime);
            lifetime.CreateTimer(unit);
            unit.Set(lifetime);
            summoned.Add(unit);
        }
    }

    /// <summary>Where the summoner's card says nothing, the blueprint does.</summary>
    void Strengthen(Entity unit, Entity summoner)
    {
        if (GetStat(summoner, StatKeys.SummonPower, UnitPropertyKeys.summonedEntityDamage) is > 0 and var power)
            unit.Set(new Power(power));
        if (GetStat(summoner, StatKeys.SummonHealth, UnitPropertyKeys.summonedEntityHealth) is > 0 and var health)
            unit.Set(new Health(health));
        if (UltimateDisable)
            unit.Get<Skills>().Remove(unit.Get<Skills>().UltimateSkill);
    }

    /// <summary>The player's card may also be a tower, with summons of its own strength.</summary>
    float GetStat(Entity summoner, string stat, UnitPropertyKey property)
    {
        if (!summoner.Try<UnitData>(out var data) || heroes.OrNull is not { } cards)
            return 0;
        var id = data.UnitInfo.Id;
        if (!data.UnitInfo.IsPlayer)
            return summoner.Try<CardLevel>(out var card) ? cards.GetStatValue(id, stat, card.Value, isByType: true) : 0;
        var value = Math.Max(cards.GetStatValue(id, stat), towers.OrNull?.GetStatValue(id, stat) ?? 0);
        return value > 0 ? posts.Value.Strengthen(id, property, value) : 0;
    }

    Vector2 GetRandomOffset()
    {
        var chance = BattleRandom.Rng;
        var way = new Vector2(chance.Value, chance.Value) - new Vector2(0.5f);
        return way.Direction() * chance.Range(RadiusSpawnMin, RadiusSpawnMax);
    }
}

/// <summary>An action that brings such units.</summary>
public interface ISummonAction
{
    UnitBlueprintData Unit { get; }
}

static class SummonExtensions
{
    /// <summary>All whom the unit may bring onto the field.</summary>
    public static IEnumerable<UnitBlueprintData> GetSummons(this UnitBlueprintData unit) =>
        from skill in unit.Skills
        where skill != null
        from action in skill.ActionsOnExecute.Components.SelectMany(a => a.All).OfType<ISummonAction>()
        select action.Unit;

    /// <summary>Round whom the unit with this number comes.</summary>
    public static Entity SummonTarget(this Entity skill, Entity invoker, int number) =>
        skill.Try<SelectedTargets>(out var selected)
        && selected.Count > 0
        && selected[number % selected.Count] is { Exists: true } target
            ? target
            : invoker;

    /// <summary>Makes the entity a unit of its summoner's side that goes with him.</summary>
    public static void BecomeSummon(this Entity entity, UnitBlueprintData blueprint, Entity summoner)
    {
        new UnitInfo(blueprint.Id, blueprint, null, summoner.Has<PlayerTag>()).SetupEntity(entity, entity.World);
        entity.Tag<SummonedUnitTag>();
        entity.Set(new Summoner(summoner));
    }
}
