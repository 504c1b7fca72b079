/*
 * Holds the blueprints that the battle tests spawn: a knight, a troll, an archer and a castle.
 * Fighter builds the first three from health, power and range plus extra components, and
 * Regeneration builds the castle's own healing skill. The blueprints are static and shared by the
 * tests, so a test that changed one would change it for those that run after it.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

/// <summary>Units that walk up to the nearest enemy and strike once a second.</summary>
static class Fighters
{
    public static readonly UnitBlueprintData Knight = Fighter(
        100,
        10,
        1,
        new CriticalChanceComponent { Chance = 0.2f },
        new CriticalMultiplierComponent { Multiplier = 2 }
    );
    public static readonly UnitBlueprintData Troll = Fighter(80, 12, 1, new ArmorComponent { Value = 0.2f });
    /// <summary>
    /// The archer has no extra component, so it differs from the others just in its numbers: less
    /// health, a weaker blow and five times the reach.
    /// </summary>
    public static readonly UnitBlueprintData Archer = Fighter(40, 8, 5);

    public static readonly UnitBlueprintData Castle = new()
    {
        Components =
        [
            new CastleTagComponent(),
            new HealthComponent { Value = 1000 },
            new PowerComponent { Value = 10 },
        ],
        Skills =
        [
            new()
            {
                // This skill has a range and a cooldown but no action, so the castle never
                // strikes; the values are there for buffs to change. The empty slot after it keeps
                // Regeneration in the third place, where it is found as the passive skill.
                Components = [new RangeComponent { Range = 5 }],
                ActivationTriggers = new() { Components = [new CooldownTriggerComponent { Time = 2 }] },
            },
            null,
            Regeneration(),
        ],
    };

    /// <summary>
    /// The extra components follow the common ones, and each fighter walks at a speed of 2 whatever
    /// its other numbers are.
    /// </summary>
    public static UnitBlueprintData Fighter(float health, float power, float range, params EcsComponent[] others) =>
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
                    // Targets are enemies that live, the nearest first. The cooldown and the found
                    // target start the skill together, but it is carried out only within range;
                    // until then the unit keeps walking.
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
                            new PlayAnimationAction
                            {
                                // The skill itself does no harm, it merely starts the animation.
                                // The blow falls when the animation raises its event, so it comes
                                // later than the start of the skill.
                                AniType = AnimationType.Attack,
                                AnimationEvents =
                                [
                                    new AnimationEventAction
                                    {
                                        // The key must match the event that the animation raises,
                                        // or no blow would ever fall. The targets are selected
                                        // before the health is changed, because the change goes to
                                        // those selected.
                                        EventKey = "hit",
                                        ActionsOnEvent =
                                        [
                                            new SelectTargetsAction(),
                                            new ChangeHealthAction { ChangeStatType = ChangeStatType.Subtract },
                                        ],
                                    },
                                ],
                            },
                        ],
                    },
                },
            ],
        };

    /// <summary>
    /// Heals its own bearer once a second. The skill has a power of 5 of its own, apart from the
    /// castle's 10, so a buff on one leaves the other alone.
    /// </summary>
    static SkillBlueprintData Regeneration()
    {
        var skill = new SkillBlueprintData
        {
            Components = [new PowerComponent { Value = 5 }],
            ActivationTriggers = new() { Components = [new CooldownTriggerComponent { Time = 1 }] },
            ActionsOnExecute = new()
            {
                Components =
                [
                    new SelectTargetsAction { Type = TargetType.Invoker },
                    new ChangeHealthAction { ChangeStatType = ChangeStatType.Add },
                ],
            },
        };
        skill.SetTitle("Regeneration");
        return skill;
    }
}
