/*
 * Tests how a skill asks its triggers, waits for conditions, runs and cancels its actions, and how
 * cooldown, battle and damage triggers and the list of skills behave. Make fills a Skill component
 * with scripted tasks, and most tests then drive it by hand, one Run for one step of the action
 * process. The scripted tasks write their names into the shared log, so the order of its entries
 * is what gets asserted. xUnit builds a new instance for each test, which gives it a fresh world,
 * unit and log.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class SkillTests : IDisposable
{
    readonly Context game = new();
    readonly World world = new();
    readonly Entity unit;
    readonly List<string> log = [];

    public SkillTests() => unit = world.New();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Asking ends at the first answer other than Success: a agrees, b answers Reset, so c is not
    /// reached and the skill gains ResetTriggersTag. A skill without triggers succeeds at once.
    /// </summary>
    [Fact]
    public void Triggers_are_asked_up_to_the_first_that_does_not_agree()
    {
        var skill = Make([
            Trigger("a", TriggerTaskResult.Success),
            Trigger("b", TriggerTaskResult.Reset),
            Trigger("c", TriggerTaskResult.Success),
        ]);

        Assert.False(skill.Get<Skill>().StartActivationTriggersProcess(unit, skill, world));

        Assert.Equal(["a", "b"], log);
        Assert.True(skill.Has<ResetTriggersTag>());
        Assert.True(Make([]).Get<Skill>().StartActivationTriggersProcess(unit, skill, world));
    }

    [Fact]
    public void A_run_waits_for_its_conditions_then_for_each_action_that_needs_time()
    {
        var mayBegin = false;
        // left-- compares before it lowers the number, so c answers false at 2 and at 1, and true
        // at 0, which is its third execution.
        var left = 2;
        var skill = Make(
            actions: [Action("a"), Action("b"), Action("c", () => left-- == 0), Action("d")],
            conditions: [new Condition(() => mayBegin)]
        );
        Run(skill);
        Assert.Empty(log);

        mayBegin = true;
        Run(skill);
        Assert.Equal(["a", "b", "c"], log);
        // Conditions guard only the beginning. With this one false again, the next Run still
        // resumes at c, without repeating a and b, and once c is done d follows within the same
        // Run.
        mayBegin = false;
        Run(skill);
        Run(skill);

        Assert.Equal(["a", "b", "c", "c", "c", "d"], log);
        Assert.True(skill.Get<Skill>().IsCompleted);
    }

    /// <summary>
    /// c has begun but not finished, so it is undone along with a and b, while d was not reached
    /// and gets no Cancel.
    /// </summary>
    [Fact]
    public void A_cancelled_run_undoes_the_last_action_first_and_runs_the_actions_for_it()
    {
        var skill = Make(
            actions: [Action("a"), Action("b"), Action("c", () => false), Action("d")],
            cancels: [Action("x")]
        );
        Run(skill);
        log.Clear();

        skill.Get<Skill>().StartCancelProcess(unit, skill, world);

        Assert.Equal(["-c", "-b", "-a", "x"], log);
        // The cancelled skill begins again at its first action. The four entries skipped by the
        // slice belong to the cancel.
        Run(skill);
        Assert.Equal(["a", "b", "c"], log[4..]);
    }

    [Fact]
    public void An_instant_skill_goes_on_after_eleven_searches_in_vain()
    {
        var skill = Make(
            [new InstantTriggerComponent().Create(null)],
            [new SelectTargetsAction().Create(null), Action("a")]
        );
        // There are no targets in this world, so the selection fails and holds back action a for
        // eleven runs. The twelfth run passes over it.
        for (var i = 0; i < 11; i++)
            Run(skill);
        Assert.Empty(log);

        Run(skill);

        Assert.Equal(["a"], log);
    }

    /// <summary>
    /// The same selection without targets as for an instant skill, but ManualActivation lets a run
    /// in the very first step. The component is gone once the run is over, so a cast counts for one
    /// run.
    /// </summary>
    [Fact]
    public void What_the_player_cast_hits_nobody_rather_than_wait()
    {
        var skill = Make(actions: [new SelectTargetsAction().Create(null), Action("a")]);
        skill.Get<ManualActivation>().SetPositionToActivate(new(1, 2), 0);

        Run(skill);

        Assert.Equal(["a"], log);
        Assert.False(skill.Has<ManualActivation>());
    }

    [Fact]
    public void A_cooldown_begins_partly_over_and_upgrades_count_from_its_next_round()
    {
        var trigger = new CooldownTriggerComponent { Time = 8, StartPercent = 25 };
        var skill = Make([trigger.Create(null)]);
        skill.Get<Skill>().CreateActivationTriggers(unit, skill, world);
        // The first round is shortened by StartPercent: 25 percent of 8 is already over, which
        // leaves 6.
        Assert.Equal(6, skill.Get<CooldownTrigger>().TimeLeft);

        // Applying 2 halves the cooldown to 4 but leaves the 6 of the round in progress. The reset
        // is what starts a round with the new value.
        trigger.Apply(skill, 2);
        Assert.Equal((4, 6), (skill.Get<CooldownTrigger>().Value, skill.Get<CooldownTrigger>().TimeLeft));
        skill.Get<Skill>().ResetActivationTriggers(unit, skill, world);
        Assert.Equal(4, skill.Get<CooldownTrigger>().TimeLeft);
        trigger.Remove(skill, 2);

        Assert.Equal(8, skill.Get<CooldownTrigger>().Value);
        // The timer is an entity of its own, listed in the skill's RelatedEntities. Removing the
        // component has to mark it for destruction, or it would outlive its trigger.
        var timer = Assert.Single(skill.Get<RelatedEntities>().Entities);
        skill.Remove<CooldownTrigger>();
        Assert.True(timer.Has<Destroy>());
    }

    [Fact]
    public void Triggers_of_battles_and_blows()
    {
        var every = new InstantEveryBattleTriggerComponent().Create(null);
        var taken = new TakenDamageTriggerComponent { Chance = 1 }.Create(null);
        var unlucky = new TakenDamageTriggerComponent { Chance = 0 }.Create(null);
        Assert.Equal(TriggerTaskResult.Skip, Check(every));
        Assert.Equal(TriggerTaskResult.Skip, Check(taken));

        var battle = world.CreateEntity(EntityType.Battle);
        // The tuple checks the same task twice in order: it agrees once for a battle and then
        // skips. Only another battle entity makes it agree again.
        Assert.Equal((TriggerTaskResult.Success, TriggerTaskResult.Skip), (Check(every), Check(every)));
        foreach (var entity in world.Having<BattleEntity>())
            entity.Destroy();
        world.CreateEntity(EntityType.Battle);
        Assert.Equal(TriggerTaskResult.Success, Check(every));

        var foe = world.New();
        // Taken by reference, so that both Add calls change the component on the unit and not a
        // local copy.
        ref var changed = ref unit.Get<HealthChanged>();
        changed.Add(foe, -10, 100, 90);
        changed.Add(unit, 4, 90, 94);
        // Several changes are joined into one span, from the value before the first (100) to the
        // value after the last (94).
        Assert.Equal((100, 94), (changed.Prev, changed.Current));
        // A failed chance answers Reset, whereas no damage at all answered Skip above. The foe is
        // the one target recorded, because the second change was a gain of 4.
        Assert.Equal((TriggerTaskResult.Success, TriggerTaskResult.Reset), (Check(taken), Check(unlucky)));
        Assert.Equal([foe], unit.Get<TakenDamageTargets>().All.ToArray());

        TriggerTaskResult Check(TriggerTask trigger) => trigger.Check(unit, default, world);
    }

    /// <summary>
    /// The walk goes by type, here Base, Passive, Hidden, whatever the order of adding. all[1] was
    /// added twice and is seen once.
    /// </summary>
    [Fact]
    public void Skills_are_walked_by_type_without_those_that_are_gone()
    {
        ref var skills = ref unit.Get<Skills>();
        var all = Enumerable.Range(0, 4).Select(_ => world.New()).ToArray();
        skills.Add(SkillType.Hidden, all[0]);
        skills.Add(SkillType.Base, all[1]);
        skills.Add(SkillType.Passive, all[2]);
        skills.Add(SkillType.Passive, all[3]);
        skills.Add(SkillType.Base, all[1]);
        all[2].Destroy();

        var seen = new List<Entity>();
        foreach (var skill in skills)
            seen.Add(skill);

        Assert.Equal([all[1], all[3], all[0]], seen);
        Assert.Equal(all[2], skills.PassiveSkill);
        // The walk only passes over the destroyed skill, so PassiveSkill still names it. A
        // removal, even of the default entity, clears it out and the next passive skill moves up.
        skills.Remove(default);
        Assert.Equal(all[3], skills.PassiveSkill);
    }

    void Run(Entity skill) => skill.Get<Skill>().StartActionProcess(unit, skill, world);

    /// <summary>
    /// Lists left out become empty containers, so a test names just the tasks it is about. Init
    /// must come before PreExecute, which finds the tasks already in place, and the returned skill
    /// is ready for Run.
    /// </summary>
    Entity Make(
        TriggerTask[]? triggers = null,
        ActionTask[]? actions = null,
        ConditionTask[]? conditions = null,
        ActionTask[]? cancels = null
    )
    {
        var skill = world.New();
        skill
            .Get<Skill>()
            .Init(
                new(SkillType.Base, new(), null),
                SkillType.Base,
                Fill<TriggerTasksContainer, TriggerTask>(triggers),
                Fill<ConditionTasksContainer, ConditionTask>(conditions),
                Fill<ActionTasksContainer, ActionTask>(actions),
                Fill<ActionTasksContainer, ActionTask>(cancels)
            );
        skill.Get<Skill>().PreExecute(unit, skill, world);
        return skill;
    }

    static TContainer Fill<TContainer, T>(T[]? tasks)
        where TContainer : TasksContainer<T>, new()
        where T : Game.Blueprints.Task
    {
        var container = new TContainer();
        foreach (var task in tasks ?? [])
            container.Add(task);
        return container;
    }

    Logged Action(string name, Func<bool>? execute = null) => new(name, log, execute);

    LoggedTrigger Trigger(string name, TriggerTaskResult result) => new(name, log, result);

    /// <summary>
    /// Notes its name at every execution, so an action that takes several runs appears several
    /// times. Without a delegate it finishes at once. A cancel is noted with a leading minus.
    /// </summary>
    sealed class Logged(string name, List<string> log, Func<bool>? execute) : ActionTask
    {
        public override bool Execute(Entity invoker, Entity skill, World world)
        {
            log.Add(name);
            return execute?.Invoke() ?? true;
        }

        public override void Cancel(Entity invoker, Entity skill, World world) => log.Add("-" + name);
    }

    sealed class LoggedTrigger(string name, List<string> log, TriggerTaskResult result) : TriggerTask
    {
        public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
        {
            log.Add(name);
            return result;
        }
    }

    sealed class Condition(Func<bool> check) : ConditionTask
    {
        public override bool Check(Entity invoker, Entity skill, World world) => check();
    }
}
