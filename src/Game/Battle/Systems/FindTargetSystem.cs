using System.Runtime.InteropServices;
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Keeps the targets of all skills up to date. Only the player's castle looks round in every frame; the others take
/// turns, once their owner has had a first look.
/// </summary>
sealed class FindTargetSystem : ISystem
{
    /// <summary>Seconds between two searches of a skill.</summary>
    const float DelayFind = 0.15f;

    [With(typeof(FindTarget))]
    readonly Filter checkFindTargetFilter = null!;

    [With(typeof(FindTarget), typeof(Invoker), typeof(Skill)), Without(typeof(DisableFindTargetTag))]
    readonly Filter findTargetFilter = null!;

    [With(typeof(FindTarget), typeof(Invoker), typeof(Skill), typeof(OnlyFilterTargetTag))]
    readonly Filter onlyTargetFilter = null!;

    [With(typeof(UnitTag)), Without(typeof(NotTargetTag))]
    readonly Filter targetsFilter = null!;

    [With(typeof(UnitTag))]
    readonly Filter allTargetsFilter = null!;

    [With(typeof(ObstacleData)), Without(typeof(NotTargetTag))]
    readonly Filter obstaclesFilter = null!;
    readonly World world = null!;
    readonly SkillStep search;
    readonly SkillStep filter;
    readonly List<Entity> candidates = [];
    readonly List<Entity> allCandidates = [];
    readonly List<Entity> found = [];
    int turns;
    int turn;
    int place;

    public FindTargetSystem() => (search, filter) = (Search, FilterOnly);

    public void Run()
    {
        CheckFindState();
        Collect(candidates, targetsFilter);
        Collect(allCandidates, allTargetsFilter);
        // a skill's place says when its turn comes, so none is passed over for ever
        turns = Math.Max(1, (int)MathF.Round(DelayFind / Math.Max(Loop.Scaled.Delta, 1e-5f)));
        turn = (turn + 1) % turns;
        place = 0;
        findTargetFilter.EachSkill(world, search);
        onlyTargetFilter.EachSkill(world, filter);
    }

    void CheckFindState()
    {
        foreach (var skill in checkFindTargetFilter)
        {
            ref var find = ref skill.Get<FindTarget>();
            if (find.Enabled != skill.Has<DisableFindTargetTag>())
                continue;
            if (find.Enabled)
            {
                skill.Remove<DisableFindTargetTag>();
                skill.Remove<OnlyFilterTargetTag>();
                continue;
            }
            skill.Get<DisableFindTargetTag>();
            if (find.OnlyFilter)
                skill.Get<OnlyFilterTargetTag>();
        }
    }

    void Collect(List<Entity> list, Filter units)
    {
        list.Clear();
        foreach (var unit in units)
            list.Add(unit);
        foreach (var obstacle in obstaclesFilter)
            list.Add(obstacle);
    }

    void Search(Entity invoker, Entity skill, World world)
    {
        var isTurn = place++ % turns == turn;
        if (!isTurn && invoker.Has<FindTargetFirstTag>() && !invoker.Has<MainPlayerCastleTag>())
            return;
        invoker.Get<FindTargetFirstTag>();
        if (invoker.Try<EventTaskListener>(out var events) && events.IsWaitEvent())
            return;
        ref var targets = ref skill.Get<Targets>();
        if (targets.CheckFixedTarget())
            return;
        ref var find = ref skill.Get<FindTarget>();
        Take(CollectionsMarshal.AsSpan(find.IncludeNotTarget ? allCandidates : candidates));
        find.TargetFilters.ApplyFilter(found, skill, invoker);
        find.TargetOrderings.ApplyFilter(found, invoker);
        targets.SetTargets(found);
        if (skill.Has<NewTargets>())
            skill.Get<NewTargets>().SetTargets(found);
    }

    void FilterOnly(Entity invoker, Entity skill, World world)
    {
        ref var targets = ref skill.Get<Targets>();
        if (targets.CheckFixedTarget())
            return;
        Take(targets.All);
        skill.Get<FindTarget>().TargetFilters.ApplyFilter(found, skill, invoker);
        targets.SetTargets(found);
    }

    void Take(ReadOnlySpan<Entity> entities)
    {
        found.Clear();
        found.AddRange(entities);
    }
}

/// <summary>The unit has looked round once.</summary>
struct FindTargetFirstTag;
