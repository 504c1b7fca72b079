using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>
/// A value that comes once. All who await it go on in their order before <see cref="Set"/> returns, or in the next
/// frame when a battle pass set it. (A task source promises neither order nor time to its second waiter.)
/// </summary>
public sealed class Completion<T>
{
    readonly List<Action> waiters = [];
    T value = default!;

    public bool IsSet { get; private set; }

    public void Set(T result)
    {
        if (IsSet)
            throw new InvalidOperationException("The value was set before.");
        value = result;
        IsSet = true;
        var main = Context.Current.Part<MainThread>();
        foreach (var waiter in waiters)
            main.Run(waiter);
        waiters.Clear();
    }

    public Awaiter GetAwaiter() => new(this);

    public readonly struct Awaiter(Completion<T> completion) : INotifyCompletion
    {
        public bool IsCompleted => completion.IsSet;

        public T GetResult() => completion.value;

        public void OnCompleted(Action continuation) => completion.waiters.Add(continuation);
    }
}
