using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Tests.Meta;

public sealed class LevelRunnerTests
{
    readonly List<string> calls = [];

    [Fact]
    public void A_reward_that_needs_frames_is_resumed_and_a_cancel_undoes_the_last_first()
    {
        PerkReward[] rewards = [new Slow("a", 1, calls), new Slow("b", 2, calls), new Slow("c", 1, calls)];
        var runner = new LevelRunner(new World().New(), [new PerkLevel<ConditionLabTask>([], rewards, [])]);
        runner.PreTriggers(1);
        Assert.False(runner.StartActivationTriggersProcess());
        runner.PreTriggers(0);
        Assert.True(runner.StartActivationTriggersProcess());

        runner.StartExecuteActionProcess();
        Assert.False(runner.IsCompleted);
        runner.StartExecuteActionProcess();
        Assert.True(runner.IsCompleted);
        // the next run has been prepared when the cancel comes
        runner.PreExecute();
        runner.StartCancelProcess();
        Assert.Equal(["a", "b", "b", "c", "-c", "-b", "-a"], calls);
    }

    sealed class Slow(string id, int frames, List<string> calls) : PerkReward(id)
    {
        public override bool TryRun(Entity invoker, Entity skill, World world)
        {
            calls.Add(Id);
            return --frames <= 0;
        }

        public override void Cancel(Entity invoker, Entity skill, World world) => calls.Add($"-{Id}");
    }
}
