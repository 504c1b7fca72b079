using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>Awaited by work that goes on in a later frame.</summary>
public static class Wait
{
    static Waits State => Context.Current.Part<Waits>();

    public static Task NextFrame(CancellationToken token = default) => State.Add(null, null, 0, token);

    /// <summary>Goes on when sizes are final, before the frame is drawn.</summary>
    public static Task EndOfFrame(CancellationToken token = default) => State.AddEndOfFrame(token);

    /// <summary>Asks at once, then in every frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default) =>
        condition() ? Task.CompletedTask : State.Add(condition, null, 0, token);

    /// <summary>Without a clock the battle's time counts, so a pause or another speed stretches the wait.</summary>
    public static Task Seconds(float seconds, Clock? clock = null, CancellationToken token = default)
    {
        clock ??= Loop.Scaled;
        return State.Add(null, clock, clock.Now + seconds, token);
    }

    /// <summary>Lets work run on by itself; a cancelled one ends in silence, a failed one is logged.</summary>
    public static async void Forget(this Task task, [CallerMemberName] string who = "")
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Log.Error(who, e);
        }
    }
}

sealed class Waits
{
    sealed class Waiter : TaskCompletionSource
    {
        public Func<bool>? Condition;
        public Clock? Clock;
        public double Until;
        public CancellationTokenRegistration Cancel;

        public bool IsDue => Clock != null ? Clock.Now + 1e-6 >= Until : Condition?.Invoke() ?? true;
    }

    readonly MainThread main = Context.Current.Part<MainThread>();
    List<Waiter> waiting = [];
    List<Waiter> running = [];
    List<Waiter> endOfFrame = [];
    List<Waiter> ending = [];

    public Task Add(Func<bool>? condition, Clock? clock, double until, CancellationToken token) =>
        Add(
            waiting,
            new()
            {
                Condition = condition,
                Clock = clock,
                Until = until,
            },
            token
        );

    public Task AddEndOfFrame(CancellationToken token) => Add(endOfFrame, new(), token);

    Task Add(List<Waiter> list, Waiter waiter, CancellationToken token)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        if (token.CanBeCanceled)
            waiter.Cancel = token.UnsafeRegister(_ => main.Run(() => waiter.TrySetCanceled(token)), null);
        list.Add(waiter);
        return waiter.Task;
    }

    /// <summary>Ends the waits that are due, in order of arrival; those that they begin meanwhile are for later.</summary>
    public void RunDue()
    {
        (waiting, running) = (running, waiting);
        var kept = 0;
        for (var i = 0; i < running.Count; i++)
        {
            var waiter = running[i];
            if (waiter.Task.IsCompleted)
                continue;
            try
            {
                if (waiter.IsDue)
                    End(waiter);
                else
                    running[kept++] = waiter;
            }
            catch (Exception e)
            {
                waiter.TrySetException(e);
            }
        }
        running.RemoveRange(kept, running.Count - kept);
        // what still waits came before what was added meanwhile
        running.AddRange(waiting);
        waiting.Clear();
        (waiting, running) = (running, waiting);
    }

    public void RunEndOfFrame()
    {
        (endOfFrame, ending) = (ending, endOfFrame);
        foreach (var waiter in ending)
            End(waiter);
        ending.Clear();
    }

    static void End(Waiter waiter)
    {
        waiter.Cancel.Dispose();
        waiter.TrySetResult();
    }
}
