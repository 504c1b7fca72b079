using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

delegate void SkillStep(Entity invoker, Entity skill, World world);

/// <summary>Runs what authors gave to skills. One that fails is told and goes, so a bad skill costs only itself.</summary>
static class SkillSteps
{
    public static void EachSkill(this Filter skills, World world, SkillStep step)
    {
        foreach (var skill in skills)
            Run(skill.Get<Invoker>(), skill, world, step, skill);
    }

    /// <param name="carrier">Goes if the step fails.</param>
    public static void Run(Entity invoker, Entity skill, World world, SkillStep step, Entity carrier)
    {
        try
        {
            step(invoker, skill, world);
        }
        catch (Exception e)
        {
            TakeOff(invoker, skill, carrier, e);
        }
    }

    /// <summary>Whether it could do anything now. One that cannot even tell goes, too.</summary>
    public static bool MayBegin(Entity invoker, Entity skill, World world)
    {
        try
        {
            return skill.Get<Skill>().MayBegin(invoker, skill, world);
        }
        catch (Exception e)
        {
            TakeOff(invoker, skill, skill, e);
            return false;
        }
    }

    static void TakeOff(Entity invoker, Entity skill, Entity carrier, Exception e)
    {
        var unit = Steps.NameOf(invoker);
        var title = skill.Try<Skill>(out var model) ? model.Blueprint.Title : "An effect";
        Log.Write(new(LogLevel.Error, "Skill", $"{title} of {unit} failed and is taken off.", e));
        carrier.Tag<Destroy>();
    }
}
