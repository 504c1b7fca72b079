using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Lets each unit go through its animations and shots once, in the wings, so that nothing is done for the first time in
/// the fight. It all happens in a world of its own, of which no battle notices anything.
/// </summary>
public sealed class BlueprintsPreloader(BlueprintsConfig blueprintsConfig)
{
    const int FramesEach = 2;

    /// <summary>Far from every stage.</summary>
    static readonly Vector2 wings = new(-1000, -1000);

    /// <summary>Nothing plays after the fall.</summary>
    static readonly AnimationType[] animations =
    [
        AnimationType.Idle,
        AnimationType.Run,
        AnimationType.Attack,
        AnimationType.Skill,
        AnimationType.Death,
    ];

    readonly OverridesContainer overrides = new([]);
    readonly LazyInject<BattleUnitsController> unitsController = new();
    readonly HashSet<string> warm = [];

    /// <summary>Those that are not warm yet, side by side.</summary>
    public async Task Preload(IEnumerable<UnitInfo> unitsInfo)
    {
        using var world = new World();
        var cold = unitsInfo.Distinct().Where(unit => !warm.Contains(unit.Id));
        await Task.WhenAll(cold.Select(unit => WarmUp(unit, world)));
    }

    /// <summary>A view of the unit plays all that it can, and goes back to its pool.</summary>
    public async Task PreloadUnit(UnitInfo unit, World world)
    {
        if (unit.Data?.Data.GetComponent<SkeletonAssetComponent>() == null)
            return;
        var entity = world.CreateEntity(EntityType.Battle);
        InitEntity(entity, unit);
        unitsController.Value.SpawnSkeletonViewUnit(entity);
        var view = entity.Get<UnitController>().View;
        try
        {
            var figure = entity.Get<AnimationSystemEntity>().View;
            while (!figure.IsAllInit && !figure.Gone)
                await Run(figure);
            foreach (var type in animations)
            {
                figure.PlayAnimation(type, forceAnimation: true);
                await Run(figure);
            }
        }
        finally
        {
            unitsController.Value.ReleaseController(view);
        }
    }

    /// <summary>Tries the waits for moments and the shots of all its skills.</summary>
    public void PreloadSkills(string unitId, World world)
    {
        foreach (
            var skill in blueprintsConfig.GetUnitBlueprintDataById(unitId)?.Skills.OfType<SkillBlueprintData>() ?? []
        )
        {
            PreloadActions(skill.ActionsOnExecute.Components, world);
            PreloadActions(skill.ActionsOnCancel.Components, world);
        }
    }

    async Task WarmUp(UnitInfo unit, World world)
    {
        PreloadSkills(unit.Id, world);
        await PreloadUnit(unit, world);
        warm.Add(unit.Id);
    }

    /// <summary>Only what its view needs; the side tells which colours it wears.</summary>
    void InitEntity(Entity entity, UnitInfo info)
    {
        entity.Set(new UnitData(info));
        entity.Set<Position>(wings);
        if (info.IsPlayer)
            entity.Tag<PlayerTag>();
        foreach (var component in info.Data.Needed().Data.Components)
            if (component is SkeletonAssetComponent or HealthComponent)
                component.Create(entity, overrides);
        if (info.SkeletonData is { } look)
            entity.Set(new SkeletonAsset(look));
    }

    static async Task Run(SkeletonViewController figure)
    {
        for (var i = 0; i < FramesEach; i++)
        {
            await Wait.NextFrame();
            figure.Run();
        }
    }

    void PreloadActions(IEnumerable<ActionComponent> actions, World world)
    {
        foreach (var action in actions)
            if (action is PlayAnimationAction animation)
                PreloadAnimation(animation, world);
            else if (action is CreateProjectileAction shot)
                PreloadProjectile(shot, world);
    }

    void PreloadAnimation(PlayAnimationAction action, World world)
    {
        var (invoker, skill) = (world.CreateEntity(EntityType.Battle), world.CreateEntity(EntityType.Battle));
        invoker.Get<UnitController>();
        foreach (var aniEvent in action.AnimationEvents)
            PreloadAnimEvent(aniEvent, invoker, skill, world);
    }

    /// <summary>Also for one that chooses among several lists: all of them are tried, and none is chosen.</summary>
    void PreloadAnimEvent(BaseAnimationEventAction aniEvent, Entity invoker, Entity skill, World world)
    {
        PreloadActions(aniEvent.Inner, world);
        var task = aniEvent.Create(overrides);
        // the first call begins to wait, the second looks whether the moment has come
        task.Execute(invoker, skill, world);
        task.Execute(invoker, skill, world);
    }

    void PreloadProjectile(CreateProjectileAction action, World world)
    {
        var (invoker, skill) = (world.CreateEntity(EntityType.Battle), world.CreateEntity(EntityType.Battle));
        skill.Set(new Invoker(invoker));
        skill.Get<SelectedTargets>().Init([invoker]);
        action.Create(overrides).Execute(invoker, skill, world);
    }
}
