/*
 * Tests the order in which the state machine carries out queued states, direct switches, returns,
 * holds and resets. The test class is itself the listener: it accepts or refuses states and writes
 * what it is told into a list. Steps are words that Do turns into calls on the machine, and the
 * joined list is compared with the expected text.
 */
using Vendral.Game.Battle.Views;

namespace Vendral.Game.Tests.Battle;

public sealed class SwitchServiceTests : IFSMListener
{
    readonly List<string> told = [];
    readonly FSMSwitchService machine;
    bool isBusy;

    public SwitchServiceTests()
    {
        machine = new(this);
        machine.Init();
        // Lets the starting states pass and forgets them, so every case begins in Idle with an
        // empty list.
        Do("wait");
        Assert.Equal(["Init", "SetSkin", "Idle"], told);
        told.Clear();
    }

    /// <summary>A state alone is queued; "a>b" asks for a switch, "a>>b" for a stacked one. "-Run" is a cancelled wait.</summary>
    [Theory]
    [InlineData("Attack Run frame frame", "Attack")]
    [InlineData("Attack Run frame frame frame", "Attack Run")]
    [InlineData("Run X>Skill wait", "Skill Run")]
    [InlineData("X>Run X>Skill wait", "Skill")]
    [InlineData("busy Run frame X>Attack free wait", "-Run Run Attack")]
    [InlineData("Idle>Attack wait", "Attack")]
    [InlineData("Run>Attack Skill wait", "")]
    [InlineData("busy Run frame Run>Attack free wait", "-Run Run Attack")]
    [InlineData("X>>Run wait X>>Attack wait return wait", "Run Attack -Attack Run")]
    [InlineData("X>>Run wait Run>>Attack wait return wait", "Run Attack -Attack Idle")]
    [InlineData("return wait return wait", "-Idle Idle -Idle")]
    [InlineData("X>Run return wait", "Run")]
    [InlineData("return X>Run wait", "-Idle Idle")]
    [InlineData("hold Run X>Attack wait", "")]
    [InlineData("hold Run wait continue wait", "Run")]
    [InlineData("continue hold Run wait hold Attack wait", "Run")]
    [InlineData("hold continue hold Run wait", "")]
    [InlineData("busy Attack Idle frame hold reset free Run wait", "-Idle -Attack Run")]
    [InlineData("Run wait reset X>>Attack wait return wait", "Run -Run Attack -Attack Init")]
    [InlineData("busy Attack Run frame resetProcessing free wait", "Run")]
    [InlineData("Attack Run clear wait", "-Attack -Run")]
    [InlineData("Attack Run clearQuietly wait", "")]
    public void Orders_are_carried_out_in_their_turn(string steps, string expected)
    {
        // Rows differing in one step show the rules. Queued states take time: Run appears in the
        // third frame after Attack, not in the second. Orders given under hold are kept until
        // continue. A continue that comes early is remembered and uses up one later hold.
        foreach (var step in steps.Split(' '))
            Do(step);

        Assert.Equal(expected, string.Join(' ', told));
    }

    /// <summary>
    /// Nine includes the state being shown, so eight are left to go back to. Twelve returns are
    /// more than enough to reach the end of the memory.
    /// </summary>
    [Fact]
    public void A_figure_remembers_nine_states()
    {
        for (var i = 0; i < 12; i++)
            Array.ForEach(["Run", "wait"], Do);
        told.Clear();

        for (var i = 0; i < 12; i++)
            Array.ForEach(["return", "wait"], Do);

        Assert.Equal(8, told.Count(state => state == "Run"));
    }

    bool IFSMListener.TrySwitchState(FSMState next)
    {
        // A refused state is not noted, so the list holds just the states that were really
        // entered.
        if (!isBusy)
            told.Add($"{next}");
        return !isBusy;
    }

    void IFSMListener.CancelAnimation(AnimationType animation) => told.Add($"-{animation}");

    void IFSMListener.ResetUnawaited(AnimationType animation) { }

    void Do(string step)
    {
        // Splitting a>>b leaves an empty middle part, which tells the stacked switch from the
        // plain one by length. Commands must stand before the last arm, which takes any other word
        // for a state name and throws if there is none.
        Action action = step.Split('>') switch
        {
            ["frame"] => machine.Run,
            ["wait"] => () => Enumerable.Repeat("frame", 8).ToList().ForEach(Do),
            ["busy" or "free"] => () => isBusy = step == "busy",
            ["hold"] => machine.Hold,
            ["continue"] => machine.Continue,
            ["return"] => machine.Return,
            ["reset"] => machine.Reset,
            ["resetProcessing"] => machine.ResetProcessing,
            ["clear" or "clearQuietly"] => () => machine.RemoveAutoNextSwitch(step == "clear"),
            [var from, var to] => () => machine.SwitchState(State(from), State(to)),
            [var from, _, var to] => () => machine.SwitchStateStack(State(from), State(to)),
            _ => () => machine.AddFSMAutoNext(State(step), true),
        };
        action();
    }

    static FSMState State(string name) => Enum.Parse<FSMState>(name);
}
