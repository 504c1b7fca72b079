/*
 * Pins down how R3 subjects, Live values and LiveList tell their followers, above all when a
 * follower acts while being told. Handlers append to a shared log whose order is the order of
 * delivery. Faults reach the same log through Log.Written.
 */
using R3;

namespace Vendral.Engine.Tests;

public sealed class EventTests : IDisposable
{
    readonly Context game = new();
    readonly List<string> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Followers_that_come_or_go_while_a_value_is_told_do_not_get_it()
    {
        var subject = new Subject<int>();
        Check(subject, subject.OnNext, []);

        var live = new Live<int>(0);
        Check(live, value => live.Value = value, ["4:1"]); // the present value, at subscription

        void Check(Observable<int> source, Action<int> tell, string[] atOnce)
        {
            // Null while the first follower subscribes. Live calls that follower at once with 0,
            // so the check for 1 has to come before the Dispose.
            IDisposable? second = null;
            source.Subscribe(value =>
            {
                log.Add($"1:{value}");
                if (value != 1)
                    return;
                second!.Dispose();
                source.Subscribe(v => log.Add($"4:{v}"));
            });
            second = source.Subscribe(value => log.Add($"2:{value}"));
            source.Subscribe(value => log.Add($"3:{value}"));
            // Drops the zeros that Live tells at subscription; a Subject tells nothing then.
            log.Clear();

            tell(1);
            Assert.Equal(["1:1", .. atOnce, "3:1"], log);
            log.Clear();
            tell(2);
            Assert.Equal(["1:2", "3:2", "4:2"], log);
        }
    }

    [Fact]
    public void A_follower_that_corrects_a_live_value_leaves_all_with_the_new_one()
    {
        var live = new Live<int>(0);
        live.Subscribe(value => live.Value = Math.Min(value, 10));
        live.Subscribe(value => log.Add($"{value}"));

        // The first follower sets 10 while 50 is being told. The second gets that 10 and must not
        // get the stale 50 afterwards.
        live.Value = 50;
        // An equal value is not told, so the last "10" comes from ForceNotify alone.
        live.Value = 10;
        live.ForceNotify();

        Assert.Equal(["0", "10", "10"], log);
    }

    [Fact]
    public void A_fault_in_a_handler_is_logged_and_the_next_one_runs()
    {
        Log.Written += line => log.Add(line.Text);
        var subject = new Subject<int>();
        subject.Subscribe(_ => throw new InvalidOperationException("oh"));
        subject.Subscribe(_ => log.Add("next"));

        subject.OnNext(1);

        Assert.Equal(["oh", "next"], log);
    }

    [Fact]
    public void A_list_built_from_the_changes_of_another_equals_it()
    {
        var list = new LiveList<string>();
        var copy = new List<string>();
        list.Added.Subscribe(change => copy.Insert(change.Index, change.Item));
        list.Removed.Subscribe(change => copy.RemoveAt(change.Index));
        list.Replaced.Subscribe(change => copy[change.Index] = change.New);

        // Applied in turn: a; b, a; b, a, c; b, d, c; d, c. The copy stays right only if each
        // index fits the list at that moment.
        list.Add("a");
        list.Insert(0, "b");
        list.Add("c");
        list[1] = "d";
        list.Remove("b");
        Assert.Equal(["d", "c"], copy);
        // Clear has to arrive through Removed, item by item, since the copy follows nothing else
        // that could empty it.
        list.Clear();
        Assert.Empty(copy);
    }
}
