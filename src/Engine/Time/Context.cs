using System.Runtime.CompilerServices;
using R3;

namespace Vendral.Engine;

/// <summary>What a game is started with.</summary>
public sealed record Setup
{
    /// <summary>The folder of the shipped content.</summary>
    public string Content { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>The name of a folder in "profiles", beside the content: its files are read before the content's.</summary>
    public string? Profile { get; init; }

    /// <summary>Where a content file is looked for, in this order.</summary>
    public IReadOnlyList<string> ContentFolders =>
        Profile == null
            ? [Path.GetFullPath(Content)]
            : [Path.GetFullPath(Path.Combine(Content, "..", "profiles", Profile)), Path.GetFullPath(Content)];

    /// <summary>The folder of the font files.</summary>
    public string Fonts { get; init; } = Path.Combine(AppContext.BaseDirectory, "fonts");

    /// <summary>The folder of the player's files; null keeps them in memory.</summary>
    public string? User { get; init; }

    /// <summary>In place of <see cref="User"/>: files that are open already, and may outlast the game.</summary>
    public FileStore? Files { get; init; }

    /// <summary>The computer's date and time of day.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The seed of all chance that is only seen or heard.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>The virtual screen's size in its own pixels.</summary>
    public Vector2 Screen { get; init; } = new(1386, 780);
}

/// <summary>
/// One running game, bound to the thread that made it. Everything that would be a static variable hangs on it as a
/// <see cref="Part{T}"/>, so several games run side by side and disposing one leaves nothing behind.
/// </summary>
public sealed class Context : IDisposable
{
    [ThreadStatic]
    static Context? current;

    /// <summary>The last number that a type of part got; they are the same in all games.</summary>
    static int numbered = -1;

    object?[] parts = [];
    readonly List<object> order = [];
    readonly Context? outer = current;
    readonly SynchronizationContext? outerWaits = SynchronizationContext.Current;

    /// <summary>A fault in an event's handler is told like any other, and the next handler runs.</summary>
    static Context() => ObservableSystem.RegisterUnhandledExceptionHandler(static e => Log.Error("Event", e));

    public Context(Setup? setup = null)
    {
        Setup = setup ?? new();
        current = this;
        SynchronizationContext.SetSynchronizationContext(Part<MainThread>());
    }

    public Setup Setup { get; }

    public static Context Current => current ?? throw new InvalidOperationException("No game runs on this thread.");

    public static bool Exists => current != null;

    /// <summary>The game's one object of this type, made at first use.</summary>
    public T Part<T>()
        where T : class, new()
    {
        var number = Numbered<T>.Number;
        if (number < parts.Length && parts[number] is { } part)
            return Unsafe.As<T>(part);
        var made = new T();
        if (number >= parts.Length)
            Array.Resize(ref parts, number + 32);
        parts[number] = made;
        order.Add(made);
        return made;
    }

    public void Dispose()
    {
        if (current != this)
            throw new InvalidOperationException("A game is disposed by the thread that runs it, the newest first.");
        for (var i = order.Count - 1; i >= 0; i--)
            (order[i] as IDisposable)?.Dispose();
        current = outer;
        SynchronizationContext.SetSynchronizationContext(outerWaits);
    }

    static class Numbered<T>
    {
        public static readonly int Number = Interlocked.Increment(ref numbered);
    }
}
