using Vendral.Game.Battle.Components;
using Vendral.Game.Data;

namespace Vendral.Game.Blueprints;

public sealed class UnitBlueprintData : EcsBlueprintData
{
    /// <summary>Only such units are found by their id.</summary>
    public bool InGame { get; init; }
    public ClassType MainClass { get; init; } = ClassType.None;
    public ClassType SubClass { get; init; } = ClassType.None;

    /// <summary>Where a spell acts; nobody could play one that does not say it.</summary>
    public SpellAim Aim { get; init; }

    /// <summary>A strike at one figure that would find nobody stays in the hand, with its mana.</summary>
    public bool NeedsTarget { get; init; }

    [NoEffect("\"DamageTypeInfo\" among the components of a skill counts")]
    public DamageType DamageType { get; init; }

    [NoEffect]
    public FactionType Faction { get; init; }
    public float Height { get; init; }

    /// <summary>Mana that placing it costs.</summary>
    public int Price { get; init; }

    /// <summary>How many come at once.</summary>
    public int Count { get; init; } = 1;
    public int MaxCountInDeck { get; init; }

    /// <summary>An entry's place says its <see cref="SkillType"/>; places may stay empty.</summary>
    public IReadOnlyList<SkillBlueprintData?> Skills { get; init; } = [];
    public MoveBlueprintData? ActionsOnMove { get; init; }
}

public sealed class UnitBlueprint : EcsBlueprint<UnitBlueprintData>
{
    readonly MoveBlueprint? actionsOnMove;

    public UnitBlueprint(UnitBlueprintData data, OverridesContainer? otherOverrides = null)
        : base(data, otherOverrides)
    {
        Skills =
        [
            .. data.Skills.Select((s, i) => s == null ? null : new SkillBlueprint(GetSkillType(i), s, Overrides)),
        ];
        actionsOnMove = data.ActionsOnMove == null ? null : new(data.ActionsOnMove, Overrides);
    }

    public IReadOnlyList<SkillBlueprint?> Skills { get; }
    public float Height => Data.Height;
    public int Price => Data.Price;
    public int Count => Data.Count;

    public static SkillType GetSkillType(int skillIndex) =>
        skillIndex switch
        {
            0 => SkillType.Base,
            1 => SkillType.Ultimate,
            >= 2 and <= 12 => SkillType.Passive,
            _ => SkillType.Hidden,
        };

    public SkillBlueprint GetBaseSkill() => GetSkill(SkillType.Base);

    public SkillBlueprint GetSkill(SkillType type) =>
        Skills.FirstOrDefault(s => s?.SkillType == type)
        ?? throw new InvalidOperationException($"The unit {Title} ({Id}) has no {type} skill.");

    public override void SetupEntity(Entity entity, World world)
    {
        entity.Tag<UnitTag>();
        entity.Set(new MainClass(Data.MainClass));
        base.SetupEntity(entity, world);
        entity.Get<Move>().Init(actionsOnMove?.CreateTasksContainer());
        entity.Get<Skills>().Init();
        // the player decides about ultimate skills of his own units
        foreach (var skill in Skills)
            skill?.CreateSkill(entity, world, skill.SkillType != SkillType.Ultimate || entity.Has<AITag>());
    }
}
