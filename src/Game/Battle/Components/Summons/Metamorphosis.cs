using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Turns each of the selected targets into another unit of its side, but not the invoker.</summary>
public sealed class MetamorphosisAction : ActionComponent<MetamorphosisTask>
{
    /// <summary>The unit's id.</summary>
    public string MetomorphosisIdInto { get; init; } = "";

    protected override MetamorphosisTask CreateTask(OverridesContainer? overrides) =>
        new(CardKeys.Parse(overrides.GetValue(this, MetomorphosisIdInto)));
}

public sealed class MetamorphosisTask(string id) : ActionTask
{
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<HeroesManager> heroes = new();

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var line = invoker.Get<AssignedLine>().Value;
        var level = invoker.Try<UnitData>(out var data) ? heroes.Value.GetSaveData(data.UnitInfo.Id)?.Level ?? 0 : 0;
        foreach (var target in skill.Get<SelectedTargets>())
        {
            if (target == invoker)
                continue;
            var unit = state.Value.CreateUnit(id, target.Has<PlayerTag>());
            world
                .CreateEntity(EntityType.Battle)
                .Set(new SpawnPlayerUnit(unit, line, target.Get<Position>().Value, level));
            target.Tag<DeadTag>();
        }
        return true;
    }
}
