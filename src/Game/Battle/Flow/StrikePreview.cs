using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Says whom a spell would strike if it were cast now. Its own search answers, for a caster in a world of his own, so the
/// battle notices nothing.
/// </summary>
public sealed class StrikePreview : IDisposable
{
    readonly World rehearsal = new();
    readonly Entity caster;
    readonly Filter units;
    readonly Filter obstacles;
    readonly Muster muster = new();
    readonly Stack<Candidates> spare = [];
    readonly List<Entity> found = [];

    public StrikePreview(UnitInfo spell, World battle)
    {
        units = battle.Filter([typeof(UnitTag)], typeof(NotTargetTag));
        obstacles = battle.Filter([typeof(ObstacleData)], typeof(NotTargetTag));
        caster = rehearsal.CreateEntity(EntityType.Battle);
        spell.SetupEntity(caster, rehearsal);
    }

    /// <summary>No entity where nobody is.</summary>
    public Entity Find(int line)
    {
        caster.Set(new AssignedLine(line));
        var skill = caster.Get<Skills>().BaseSkill;
        ref var find = ref skill.Get<FindTarget>();
        muster.Clear();
        muster.Add(units);
        muster.Add(obstacles);
        var candidates = spare.TryPop(out var used) ? used : new(spare);
        candidates.Hold();
        muster.Select(find.TargetFilters, skill, caster, candidates);
        find.Select(candidates, found, skill, caster);
        candidates.Release();
        return found.FirstOrDefault();
    }

    public void Dispose() => rehearsal.Dispose();
}
