using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Tests.Battle;

/// <summary>Whole fights of authored units.</summary>
public sealed class FightTests
{
    [Fact]
    public void Two_squads_fight_until_one_is_gone_and_the_same_way_for_the_same_seed()
    {
        var fight = Fight(1);

        Assert.Equal(fight, Fight(1));
        Assert.NotEqual(fight, Fight(2));
        Assert.Contains("is gone", fight[^1]);
    }

    static List<string> Fight(int seed)
    {
        using var battle = new BattleField(new() { Seed = seed });
        var log = new List<string>();
        var units = new List<(string Name, Entity Entity)>();
        for (var i = 0; i < 4; i++)
        {
            units.Add(($"knight {i}", battle.Spawn(Knight, true, new(-6, i - 2))));
            units.Add(($"troll {i}", battle.Spawn(i == 0 ? Archer : Troll, false, new(6, i - 2))));
        }
        var health = units.ConvertAll(u => u.Entity.Get<Health>().CurrentValue);
        for (var frame = 0; frame < 3600; frame++)
        {
            battle.Run();
            for (var i = 0; i < units.Count; i++)
            {
                var now = units[i].Entity.Try<Health>(out var left) ? left.CurrentValue : -1;
                if (now == health[i])
                    continue;
                health[i] = now;
                log.Add(
                    now < 0
                        ? $"{frame} {units[i].Name} is gone"
                        : $"{frame} {units[i].Name} at {units[i].Entity.Get<Position>().Value} has {now}"
                );
            }
        }
        return log;
    }

    static readonly UnitBlueprintData Knight = Fighter(
        100,
        10,
        1,
        new CriticalChanceComponent { Chance = 0.2f },
        new CriticalMultiplierComponent { Multiplier = 2 }
    );
    static readonly UnitBlueprintData Troll = Fighter(80, 12, 1, new ArmorComponent { Value = 0.2f });
    static readonly UnitBlueprintData Archer = Fighter(40, 8, 5);

    static UnitBlueprintData Fighter(float health, float power, float range, params EcsComponent[] others) =>
        new()
        {
            Components =
            [
                new HealthComponent { Value = health },
                new PowerComponent { Value = power },
                new MovementSpeedComponent { Value = 2 },
                .. others,
            ],
            ActionsOnMove = new() { Components = [new MoveToTargetAction()] },
            Skills =
            [
                new()
                {
                    Components =
                    [
                        new RangeComponent { Range = range },
                        new FindTargetComponent
                        {
                            TargetFilters =
                            [
                                new SquadFilter { ConflictSide = ConflictSideType.Enemy },
                                new LivingStatusFilter(),
                            ],
                            TargetOrderings = [new OrderByDistance()],
                        },
                    ],
                    ActivationTriggers = new()
                    {
                        Components = [new CooldownTriggerComponent { Time = 1 }, new HasTargetsTriggerComponent()],
                    },
                    ExecutionConditions = new() { Components = [new InRangeCondition()] },
                    ActionsOnExecute = new()
                    {
                        Components =
                        [
                            new StrikeAction(),
                            new SelectTargetsAction(),
                            new ChangeHealthAction { ChangeStatType = ChangeStatType.Subtract },
                        ],
                    },
                },
            ],
        };

    /// <summary>Plays the attack up to the moment of the blow.</summary>
    sealed class StrikeAction : ActionComponent<StrikeTask>
    {
        protected override StrikeTask CreateTask(OverridesContainer? overrides) => new();
    }

    sealed class StrikeTask : ActionTask
    {
        EventTask? blow;

        public override void Reset(Entity invoker, Entity skill, World world) => blow = null;

        public override bool Execute(Entity invoker, Entity skill, World world)
        {
            if (blow == null)
            {
                blow = new(invoker, AnimationType.Attack, "hit");
                invoker.Get<EventTaskListener>().Add(blow);
                invoker.Get<UnitController>().Animation!.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
            }
            if (blow.Event == null)
                return false;
            invoker.Get<EventTaskListener>().Remove(blow);
            return true;
        }
    }
}
