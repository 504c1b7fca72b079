using System.Collections.Concurrent;

namespace Vendral.Engine;

/// <summary>Brings awaited work back to the game's thread, where it goes on in the second step of a frame.</summary>
sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> queue = new();
    readonly int thread = Environment.CurrentManagedThreadId;
    int held;

    /// <summary>True while a battle pass runs: whatever it completes goes on in the next frame.</summary>
    public bool Held => held > 0;

    public void Hold() => held++;

    public void Release() => held--;

    /// <summary>Runs what waits for something now, or in the next frame while a battle pass runs.</summary>
    public void Run(Action work)
    {
        if (Held)
            Post(static w => ((Action)w!)(), work);
        else
            work();
    }

    public override void Post(SendOrPostCallback work, object? state) => queue.Enqueue((work, state));

    public override void Send(SendOrPostCallback work, object? state)
    {
        if (Environment.CurrentManagedThreadId == thread)
        {
            work(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(
            _ =>
            {
                try
                {
                    work(state);
                }
                finally
                {
                    done.Set();
                }
            },
            null
        );
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    internal void RunPosted()
    {
        for (var left = queue.Count; left > 0 && queue.TryDequeue(out var item); left--)
        {
            try
            {
                item.Work(item.State);
            }
            catch (Exception e)
            {
                Log.Error("Loop", e);
            }
        }
    }
}
