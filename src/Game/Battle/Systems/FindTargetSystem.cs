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
    readonly Muster eligible = new();
    readonly Muster everybody = new();
    readonly Dictionary<SharedSearch, Candidates> ofThisPass = [];
    readonly Stack<Candidates> spare = [];
    readonly List<Entity> found = [];
    int turns;
    int turn;
    int place;

    public FindTargetSystem() => (search, filter) = (Search, FilterOnly);

    public void Run()
    {
        CheckFindState();
        // a skill's place says when its turn comes, so none is passed over for ever
        turns = Math.Max(1, (int)MathF.Round(DelayFind / Math.Max(Loop.Scaled.Delta, 1e-5f)));
        turn = (turn + 1) % turns;
        place = 0;
        findTargetFilter.EachSkill(world, search);
        onlyTargetFilter.EachSkill(world, filter);
        foreach (var (_, candidates) in ofThisPass)
            candidates.Release();
        ofThisPass.Clear();
        eligible.Clear();
        everybody.Clear();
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
            skill.Tag<DisableFindTargetTag>();
            if (find.OnlyFilter)
                skill.Tag<OnlyFilterTargetTag>();
        }
    }

    /// <summary>Those who pass the skill's shared filters; the first skill of a pass that asks finds them for all others.</summary>
    Candidates FindCandidates(in FindTarget find, Entity skill, Entity invoker)
    {
        var filters = find.TargetFilters.Shared;
        var key = new SharedSearch(
            filters,
            find.IncludeNotTarget,
            invoker.Has<PlayerTag>(),
            invoker.Has<AITag>(),
            (filters & SharedFilters.Line) != 0 ? invoker.Get<AssignedLine>().Value : 0
        );
        if (ofThisPass.TryGetValue(key, out var candidates))
            return candidates;
        candidates = spare.TryPop(out var used) ? used : new(spare);
        var present = find.IncludeNotTarget ? Gather(everybody, allTargetsFilter) : Gather(eligible, targetsFilter);
        present.Select(find.TargetFilters, skill, invoker, candidates);
        candidates.Hold();
        return ofThisPass[key] = candidates;
    }

    /// <summary>Once a pass.</summary>
    Muster Gather(Muster muster, Filter units)
    {
        if (muster.IsEmpty)
        {
            muster.Add(units);
            muster.Add(obstaclesFilter);
        }
        return muster;
    }

    void Search(Entity invoker, Entity skill, World world)
    {
        var isTurn = place++ % turns == turn;
        if (!isTurn && invoker.Has<FindTargetFirstTag>() && !invoker.Has<MainPlayerCastleTag>())
            return;
        invoker.Tag<FindTargetFirstTag>();
        if (invoker.Try<EventTaskListener>(out var events) && events.IsWaitEvent())
            return;
        ref var targets = ref skill.Get<Targets>();
        if (targets.CheckFixedTarget())
            return;
        ref var find = ref skill.Get<FindTarget>();
        var candidates = FindCandidates(find, skill, invoker);
        if (find.TargetFilters.AreAllShared && find.TargetOrderings.IsNearestFirst && !skill.Has<NewTargets>())
        {
            targets.SetByDistance(candidates, invoker.Get<Position>());
            return;
        }
        find.Select(candidates, found, skill, invoker);
        targets.SetTargets(CollectionsMarshal.AsSpan(found));
        if (skill.Has<NewTargets>())
            skill.Get<NewTargets>().SetTargets(found);
    }

    void FilterOnly(Entity invoker, Entity skill, World world)
    {
        ref var targets = ref skill.Get<Targets>();
        if (targets.CheckFixedTarget())
            return;
        found.Clear();
        found.AddRange(targets.All);
        skill.Get<FindTarget>().TargetFilters.ApplyFilter(found, skill, invoker);
        targets.SetTargets(CollectionsMarshal.AsSpan(found));
    }

    /// <summary>All that the answer of shared filters depends on.</summary>
    readonly record struct SharedSearch(
        SharedFilters Filters,
        bool IncludeNotTarget,
        bool IsPlayer,
        bool IsAI,
        int Line
    );
}

/// <summary>The unit has looked round once.</summary>
struct FindTargetFirstTag;
