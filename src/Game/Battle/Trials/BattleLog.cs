/*
 * Listens to the world's filters and writes a line of text for what units do and suffer. The
 * constructor subscribes to arrivals, skills, health changes and deaths, and has Watch look at the
 * battle clock late in each frame. All lines go through Tell, which puts the time in front and
 * passes them to the given action. Name gives each unit a lasting name at its first mention.
 */
using System.Globalization;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;

namespace Vendral.Game.Battle.Trials;

/// <summary>Tells a battle as it happens, one line an event.</summary>
public sealed class BattleLog
{
    /// <summary>
    /// The handler reads the lane, so a unit counts as arrived only when it has one, and a
    /// controller too.
    /// </summary>
    static readonly Type[] newcomers = [typeof(UnitTag), typeof(AssignedLine), typeof(UnitController)];

    readonly Filter clocks;
    readonly Action<string> tell;
    readonly Dictionary<Entity, string> names = [];
    readonly Dictionary<string, int> counts = [];
    bool isManaRush;
    bool isSuddenDeath;

    public BattleLog(World world, Action<string> tell)
    {
        (clocks, this.tell) = (world.Filter([typeof(BattleTimer)]), tell);
        // Lanes count from 0 in the game and from 1 in the log.
        world.Filter(newcomers).Entered += unit =>
            Tell("enters", unit, $"on lane {unit.Get<AssignedLine>().Value + 1}");
        world.Filter([typeof(Skill), typeof(Invoker), typeof(ExecutingTag)]).Entered += OnSkill;
        // Told when the component goes, by which time it holds all the changes gathered in it.
        world.Filter([typeof(HealthChanged)]).Left += OnHealthChanged;
        world.Filter([typeof(UnitTag), typeof(DeadTag)]).Entered += unit => Tell("falls", unit);
        Loop.At(FrameStep.LateUpdate, Watch);
    }

    float Time => clocks.First.Try<BattleTimer>(out var clock) ? clock.ElapsedTime : 0;

    void OnSkill(Entity skill)
    {
        var (owner, data) = (skill.Get<Invoker>().Entity, skill.Get<Skill>().Blueprint);
        // castles mend themselves all the time
        if (owner.Has<UnitTag>() && !owner.Has<CastleTag>() && skill.Get<Skill>().Type != Blueprints.SkillType.Base)
            Tell("uses", owner, data.Title);
    }

    void OnHealthChanged(Entity unit)
    {
        // Changes of zero and those whose source no longer exists are left out. The health left is
        // the present one, so hits of 10 and 5 on a unit that had 100 both say 85.
        foreach (var change in unit.Get<HealthChanged>().All)
            if (change.Delta != 0 && change.Other.Exists)
                Tell(
                    change.Delta < 0 ? "hits" : "heals",
                    change.Other,
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"{Name(unit)} for {Math.Abs(change.Delta):0} ({unit.Get<Health>().CurrentValue:0} left)"
                    )
                );
    }

    void Watch()
    {
        foreach (var entity in clocks)
        {
            var clock = entity.Get<BattleTimer>();
            if (clock.IsManaRushMode && !isManaRush)
                Tell("Mana rush");
            // The flags hold what the clock said last time, so each mode is told when it begins
            // and not in every frame.
            if (clock.IsSuddenDeathMode && !isSuddenDeath)
                Tell("Sudden death: the castles crumble");
            (isManaRush, isSuddenDeath) = (clock.IsManaRushMode, clock.IsSuddenDeathMode);
        }
    }

    /// <summary>
    /// Without a rest the line would end in a space.
    /// </summary>
    void Tell(string verb, Entity unit, string rest = "") => Tell($"{Name(unit)} {verb} {rest}".TrimEnd());

    /// <summary>
    /// The time fills six places, so 12.34 s becomes two spaces and 12.3, with a point in every
    /// culture.
    /// </summary>
    void Tell(string text) => tell(string.Create(CultureInfo.InvariantCulture, $"{Time, 6:0.0}  {text}"));

    /// <summary>The side, the figure, and which of its kind it is.</summary>
    string Name(Entity unit)
    {
        // Asked first, so that a unit keeps its name even when its data or its side tag is gone.
        if (names.TryGetValue(unit, out var name))
            return name;
        // What has no unit data, such as a thing that a unit sent out, goes by the name of its
        // invoker. One that is its own invoker would ask for itself without end, hence the
        // comparison.
        if (!unit.Try<UnitData>(out var data))
            return unit.Try<Invoker>(out var owner) && owner.Entity != unit ? Name(owner) : "Somebody";
        var figure = data.UnitInfo.Data is { Title.Length: > 0 } blueprint ? blueprint.Title : data.UnitInfo.Id;
        name = unit.Has<AITag>() ? $"Red {figure}" : $"Blue {figure}";
        // Counted by side and figure together: the second Archer of the player is "Blue Archer 2",
        // while the first of the enemy is "Red Archer 1".
        counts[name] = counts.GetValueOrDefault(name) + 1;
        return names[unit] = $"{name} {counts[name]}";
    }
}
