using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

/// <summary>Units as authors write them, at work.</summary>
public sealed class BlueprintTests : IDisposable
{
    /// <summary>
    /// The override turns the time of the trigger called blow from 9 into 0.5, without which the
    /// fight would not end within its 600 frames as expected. Id and title together name the value
    /// to replace.
    /// </summary>
    const string Knight = """
        {
          "$kind": "Unit",
          "mainClass": "Meele",
          "components": [
            { "$kind": "Health", "value": 100 },
            { "$kind": "Power", "value": 10 }
          ],
          "overrides": [{ "$kind": "Float", "id": "blow", "title": "time", "value": 0.5 }],
          "skills": [
            {
              "components": [
                {
                  "$kind": "FindTarget",
                  "targetFilters": [{ "$kind": "Squad", "conflictSide": "Enemy" }, { "$kind": "LivingStatus" }],
                  "targetOrderings": [{ "$kind": "OrderByDistance" }]
                }
              ],
              "activationTriggers": [{ "$kind": "Cooldown", "id": "blow", "time": 9 }, { "$kind": "HasTargets" }],
              "actionsOnExecute": [{ "$kind": "SelectTargets" }, { "$kind": "ChangeHealth", "changeStatType": "Subtract" }]
            }
          ]
        }
        """;

    /// <summary>
    /// Health here replaces the inherited 100 with 40. The null in the skills keeps the knight's
    /// first skill in its place, and the second entry is added behind it: a heal of the unit itself
    /// by half its health.
    /// </summary>
    const string Troll = """
        {
          "inherits": "knight",
          "components": [{ "$kind": "Health", "value": 40 }, { "$kind": "BossTag" }],
          "skills": [
            null,
            {
              "activationTriggers": [{ "$kind": "HealthValue", "percent": 0.5 }, { "$kind": "Instant" }],
              "actionsOnExecute": [
                { "$kind": "SelectTargets", "type": "Invoker" },
                { "$kind": "ChangeHealthPercentage", "changeStatType": "Add", "percentage": 50 }
              ]
            }
          ]
        }
        """;

    readonly string folder = Directory.CreateTempSubdirectory("blueprints").FullName;
    readonly Context game;
    readonly World world = new();
    readonly DataSet units;

    public BlueprintTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "units"));
        File.WriteAllText(Path.Combine(folder, "units", "knight.json"), Knight);
        File.WriteAllText(Path.Combine(folder, "units", "troll.json"), Troll);
        // The context reads its content from the folder, so the files are written before it and
        // the data set is made after it.
        game = new(new() { Content = folder });
        units = new("units");
    }

    public void Dispose()
    {
        // The context goes before the folder it reads from.
        game.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Two_units_fight_until_one_is_dead()
    {
        Assert.Empty(units.Faults());
        var knight = Make<PlayerTag>("knight");
        var troll = Make<AITag>("troll");
        var healths = new List<float>();

        for (var frame = 0; frame < 600 && !troll.IsDead(); frame++)
        {
            Step();
            // Notes changes only. On the empty list LastOrDefault gives 0, so the 40 at the start
            // is noted as well.
            if (healths.LastOrDefault() != troll.Get<Health>().CurrentValue)
                healths.Add(troll.Get<Health>().CurrentValue);
        }

        // Blows take 10 each. At 10 the heal adds half of 40, which makes 30, and it does not come
        // a second time. That makes six blows until 0.
        Assert.Equal([40, 30, 20, 10, 30, 20, 10, 0], healths);
        Assert.True(troll.Has<BossTag>());
        // The troll strikes back with the inherited skill at the same pace: six blows of 10 leave
        // 40 of 100.
        Assert.Equal(40, knight.Get<Health>().CurrentValue);
    }

    [Fact]
    public void The_outermost_override_holds()
    {
        var component = new MovementSpeedComponent { Value = 1 };
        component.SetId("speed");
        var inner = new OverridesContainer([Speed(2)]);
        var entity = world.New();

        Assert.Equal(1, Read(null));
        Assert.Equal(2, Read(inner));
        // The container passed in lies outside the inner one, so its 3 wins over the 2 that is
        // still there.
        inner.SetOverrides(new([Speed(3)]));
        Assert.Equal(3, Read(inner));
        // Two overrides of the same id and title in one container are refused, not settled by
        // order.
        Assert.Throws<ArgumentException>(() => new OverridesContainer([Speed(2), Speed(3)]));

        var number = new IntOverrideData { Value = 1 };
        number.SetId("status");
        number.SetTitle("type");
        // A whole number is read as an enum value here, and the title is found although it differs
        // in case.
        Assert.Equal(
            LivingStatusType.OnlyDead,
            new OverridesContainer([number]).GetValue("status", "Type", default(LivingStatusType))
        );

        float Read(OverridesContainer? overrides)
        {
            component.Create(entity, overrides);
            return entity.Get<MovementSpeed>();
        }
    }

    [Fact]
    public void An_override_of_nothing_is_a_fault()
    {
        // The title says times where the trigger has time, so the override fits nothing.
        var ghost =
            """{"inherits": "knight", "overrides": [{"$kind": "Float", "id": "blow", "title": "times", "value": 1}]}""";
        File.WriteAllText(Path.Combine(folder, "units", "ghost.json"), ghost);
        // Needed for the new file to be seen, since the sets were loaded before it was written.
        DataSet.Reload();
        var data = new DataSet("units");
        // Loading finds nothing wrong with such a blueprint; the search for lost overrides has to.
        Assert.Empty(data.Faults());

        Assert.Equal("ghost overrides blow.times, which is nowhere", Assert.Single(LostOverrides.Find(data)).Text);
    }

    Entity Make<TSide>(string name)
        where TSide : struct
    {
        var unit = world.CreateEntity(EntityType.Battle);
        // Adds the side's tag, by which the squad filter can tell friend from enemy.
        unit.Get<TSide>();
        new UnitBlueprint(units.Get<UnitBlueprintData>(name)!).SetupEntity(unit, world);
        return unit;
    }

    /// <summary>The least that a battle does with skills in a frame.</summary>
    void Step()
    {
        foreach (var skill in world.Filter([typeof(FindTarget), typeof(Skill)]))
        {
            var (find, invoker) = (skill.Get<FindTarget>(), skill.Get<Invoker>().Entity);
            // A list of its own for each skill, because the filters and orderings work on it in
            // place.
            var targets = world.Filter([typeof(UnitTag)]).ToList();
            find.TargetFilters.ApplyFilter(targets, skill, invoker);
            find.TargetOrderings.ApplyFilter(targets, invoker);
            skill.Get<Targets>().SetTargets([.. targets]);
        }
        foreach (var skill in world.Filter([typeof(Skill)]))
        {
            var invoker = skill.Get<Invoker>().Entity;
            // By reference, as the skill keeps its progress between frames and a copy would lose
            // it.
            ref var process = ref skill.Get<Skill>();
            // PreExecute runs on entering execution alone; the actions below go on in later frames
            // until the skill is completed.
            if (skill.Has<ReadyToActivateTag>() && !skill.Has<ExecutingTag>())
            {
                process.PreExecute(invoker, skill, world);
                skill.Get<ExecutingTag>();
            }
            if (skill.Has<ExecutingTag>())
                process.StartActionProcess(invoker, skill, world);
        }
        // Damage is applied after all skills have acted, so two units that strike in the same
        // frame both land their blows even if one of them dies of it.
        foreach (var skill in world.Filter([typeof(CreateChangeHealth)]))
        foreach (var change in skill.Get<CreateChangeHealth>().Items)
        {
            change.Target.Get<Health>().AddValue(change.Value);
            if (change.Target.Get<Health>().CurrentValue <= 0)
                change.Target.Get<DeadTag>();
        }
        foreach (var skill in world.Filter([typeof(Skill)]))
        {
            var invoker = skill.Get<Invoker>().Entity;
            ref var process = ref skill.Get<Skill>();
            // Triggers are asked after the actions, so a skill that becomes ready in one frame
            // acts in the next. While it is ready they are not asked again.
            if (!skill.Has<ReadyToActivateTag>() && process.StartActivationTriggersProcess(invoker, skill, world))
                skill.Get<ReadyToActivateTag>();
            if (!process.IsCompleted)
                continue;
            // A completed skill is wound back and loses both tags, so its next use has to begin
            // with its triggers.
            process.ResetActivationTriggers(invoker, skill, world);
            process.PreExecute(invoker, skill, world);
            skill.Remove<ReadyToActivateTag>();
            skill.Remove<ExecutingTag>();
        }
        foreach (var timer in world.Filter([typeof(Timer)]))
            timer.Get<Timer>().Tick(Loop.Step);
        // These components hold for one frame; left in place, the same change of health would be
        // applied again in the next.
        new Systems(world).RemoveEach<CreateChangeHealth>().RemoveEach<SelectedTargets>().Run();
    }

    static FloatOverrideData Speed(float value)
    {
        var data = new FloatOverrideData { Value = value };
        // Id and title have to match the id given to the component under test and the name of its
        // value.
        data.SetId("speed");
        data.SetTitle("value");
        return data;
    }
}
