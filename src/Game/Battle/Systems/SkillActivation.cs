using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Systems;

// The life of a skill: its triggers agree and it is ready; in the next frame its owner may choose it, and it runs until
// its actions are done, or until something more important begins.

/// <summary>
/// Chooses for each unit what it does next: what the player asked for, or else the ready skill of the highest type. That
/// ends what it did before, but for an ultimate, which nothing interrupts. Hidden skills run beside the others. Only an
/// attack is chosen before it can begin, since nothing stands behind it that would have to wait, too.
/// </summary>
sealed class ActivateSkillsSystem : ISystem
{
    [With(typeof(Skills)), Without(typeof(StunnedTag))]
    readonly Filter owners = null!;
    readonly World world = null!;

    public void Run()
    {
        foreach (var owner in owners)
            Activate(owner);
    }

    void Activate(Entity owner)
    {
        ref var skills = ref owner.Get<Skills>();
        if (!skills.Current.Entity.Has<ReadyToActivateTag>())
            skills.ResetCurrentSkill();
        var (currentType, current) = skills.Current;
        if (currentType == SkillType.Ultimate && current.Has<ExecutingTag>())
            return;
        var (type, skill) = Choose(owner, skills);
        if (skill == default)
            return;

        if (type == SkillType.Hidden)
            skill.Remove<AutoActivateTag>();
        else
        {
            if (current.Exists && !current.Has<SkipAnimationTag>())
            {
                current.Remove<ExecutingTag>();
                current.Tag<CancelExecutingTag>();
            }
            skills.SetCurrentSkill(type, skill);
        }
        SkillSteps.Run(owner, skill, world, static (i, s, w) => s.Get<Skill>().PreExecute(i, s, w), skill);
        skill.Tag<ExecutingTag>();
        if (type != SkillType.Base)
            skill.Tag<SkipConditionsTag>();
        skill.Remove<PlayerActivateTag>();
    }

    (SkillType Type, Entity Skill) Choose(Entity owner, in Skills skills)
    {
        var best = (skills.Current.Type, default(Entity));
        (SkillType Type, Entity Skill) wish = default;
        var unasked = SkillType.None;
        foreach (var (type, skill) in skills.Entries)
        {
            if (wish.Skill != default && type != wish.Type)
                break;
            if (skill == skills.Current.Entity || type == unasked || !CanChoose(owner, skill, type))
                continue;
            if (skill.Has<PlayerActivateTag>())
            {
                wish = wish.Skill == default ? (type, skill) : wish;
                continue;
            }
            // among those of its own type the player's wish stands behind the others
            (unasked, wish) = (type, default);
            if (type > best.Type)
                best = (type, skill);
        }
        return wish.Skill != default ? wish : best;
    }

    bool CanChoose(Entity owner, Entity skill, SkillType type)
    {
        if (!skill.Has<ReadyToActivateTag>() || skill.Has<MutedTag>() || skill.Has<ExecutingTag>())
            return false;
        if (type == SkillType.Base || skill.Has<PlayerActivateTag>() && type == SkillType.Ultimate)
            return true;
        if (type == SkillType.Hidden && !skill.Has<PlayerActivateTag>() && !skill.Has<AutoActivateTag>())
            return false;
        if (SkillSteps.MayBegin(owner, skill, world))
            return true;
        ForgetWishForNobody(skill);
        return false;
    }

    /// <summary>The last one fell whom the player meant: he gets his star back, and chooses the next himself.</summary>
    static void ForgetWishForNobody(Entity skill)
    {
        if (!skill.Has<ManualActivation>() || !skill.Try<Targets>(out var targets) || targets.Any())
            return;
        skill.Remove<ManualActivation>();
        skill.Remove<ReadyToActivateTag>();
    }
}

/// <summary>Undoes what was interrupted.</summary>
sealed class CancelExecutingSkillSystem : ISystem
{
    [With(typeof(Skill), typeof(Invoker), typeof(CancelExecutingTag)), Without(typeof(StunnedTag))]
    readonly Filter skills = null!;
    readonly World world = null!;

    public void Run() =>
        skills.EachSkill(
            world,
            static (invoker, skill, world) =>
            {
                skill.Remove<CancelExecutingTag>();
                skill.Get<Skill>().StartCancelProcess(invoker, skill, world);
            }
        );
}

/// <summary>Goes on with what runs. Death ends it, or is what it waited for.</summary>
sealed class ExecutingSkillSystem : ISystem
{
    [With(typeof(Skill), typeof(Invoker), typeof(ExecutingTag)), Without(typeof(StunnedTag))]
    readonly Filter skills = null!;
    readonly World world = null!;

    public void Run() =>
        skills.EachSkill(
            world,
            static (invoker, skill, world) =>
            {
                if (invoker.IsDead() == skill.Has<ExecutablePostDeathTag>())
                {
                    skill.Get<Skill>().StartActionProcess(invoker, skill, world);
                    return;
                }
                skill.Remove<ExecutingTag>();
                skill.Tag<CancelExecutingTag>();
            }
        );
}

/// <summary>Finds out which skills are ready, and lets those begin anew that are done or were told to.</summary>
sealed class ActivationTriggersSystem : ISystem
{
    [With(typeof(Skill), typeof(Invoker)), Without(typeof(ReadyToActivateTag))]
    readonly Filter waiting = null!;

    [With(typeof(Skill), typeof(Invoker), typeof(ResetTriggersTag))]
    readonly Filter resetting = null!;

    [With(typeof(Skill), typeof(Invoker), typeof(ReadyToActivateTag))]
    readonly Filter ready = null!;
    readonly World world = null!;

    public void Run()
    {
        waiting.EachSkill(
            world,
            static (invoker, skill, world) =>
            {
                if (skill.Get<Skill>().StartActivationTriggersProcess(invoker, skill, world))
                    skill.Tag<ReadyToActivateTag>();
            }
        );
        resetting.EachSkill(world, ResetTriggers);
        ready.EachSkill(
            world,
            static (invoker, skill, world) =>
            {
                if (!skill.Get<Skill>().IsCompleted)
                    return;
                ResetTriggers(invoker, skill, world);
                skill.Remove<ExecutingTag>();
            }
        );
    }

    static void ResetTriggers(Entity invoker, Entity skill, World world)
    {
        ref var model = ref skill.Get<Skill>();
        model.ResetActivationTriggers(invoker, skill, world);
        model.PreExecute(invoker, skill, world);
        skill.Remove<ReadyToActivateTag>();
    }
}
