using System.Collections.Concurrent;
using System.Reflection;

namespace Vendral.Engine;

/// <summary>
/// Behaviour of an object. Everything that it waits for, moves or follows ends with it, so nobody keeps lists to
/// clean up.
/// </summary>
public abstract class Component
{
    readonly Hooks hooks;
    List<IDisposable>? owned;
    CancellationTokenSource? waits;
    bool created;
    bool enabled;

    protected Component() => (hooks, DrawGroup) = (Hooks.Of(GetType()), this as IDrawGroup);

    public Node Node { get; private set; } = null!;

    /// <summary>Off: no update, input, drawing or room in a layout, but no hook either.</summary>
    public bool On { get; set; } = true;

    public bool Gone { get; private set; }

    /// <summary>Ends the component's waits with it.</summary>
    public CancellationToken Token
    {
        get
        {
            if (Gone)
                return new(true);
            waits ??= new();
            return waits.Token;
        }
    }

    /// <summary>Counts switches on and off, so that lists know a stale entry.</summary>
    internal int Life { get; private set; }

    /// <summary>Itself, if it is one. Asking for an interface is slow, and every picture asks every component.</summary>
    internal IDrawGroup? DrawGroup { get; }

    internal bool HasStarted { get; private set; }

    /// <summary>Keeps it until the component is destroyed, then disposes it.</summary>
    public T Own<T>(T disposable)
        where T : IDisposable
    {
        if (Gone)
            disposable.Dispose();
        else
            (owned ??= []).Add(disposable);
        return disposable;
    }

    /// <summary>Destroys the component alone.</summary>
    public void Remove()
    {
        if (Gone)
            return;
        Node.Drop(this);
        End();
        Context.Current.Part<Tree>().RemovedComponents.Add(this);
        Layout.Touch(Node);
    }

    public override string ToString() => $"{Node?.Path} ({GetType().Name})";

    /// <summary>Once, inside the call that first activates the object, before its siblings are enabled.</summary>
    protected virtual void Created() { }

    protected virtual void Enabled() { }

    /// <summary>Once, before the first update.</summary>
    protected virtual void Started() { }

    protected virtual void FixedStep() { }

    protected virtual void Update() { }

    protected virtual void LateUpdate() { }

    /// <summary>Only after <see cref="Enabled"/>.</summary>
    protected virtual void Disabled() { }

    protected virtual void Destroyed() { }

    protected Task NextFrame() => Wait.NextFrame(Token);

    protected Task EndOfFrame() => Wait.EndOfFrame(Token);

    protected Task Until(Func<bool> condition) => Wait.Until(condition, Token);

    protected Task Seconds(float seconds, Clock? clock = null) => Wait.Seconds(seconds, clock, Token);

    internal void Join(Node node)
    {
        if (Node != null)
            throw new InvalidOperationException($"{this} belongs to an object already.");
        Node = node;
    }

    internal void Create()
    {
        if (created || Gone)
            return;
        created = true;
        Run(static c => c.Created());
    }

    internal void Enable()
    {
        if (enabled || Gone)
            return;
        enabled = true;
        Life++;
        Context.Current.Part<Tree>().Follow(this, hooks);
        Run(static c => c.Enabled());
    }

    internal void Disable()
    {
        if (!enabled)
            return;
        enabled = false;
        Life++;
        Run(static c => c.Disabled());
    }

    /// <summary>Ends all that goes on for it; the hooks follow at the end of the frame.</summary>
    internal void End()
    {
        Gone = true;
        waits?.Cancel();
        if (owned == null)
            return;
        foreach (var item in owned)
            item.Dispose();
        owned = null;
    }

    internal void RunLast()
    {
        Disable();
        if (created)
            Run(static c => c.Destroyed());
    }

    internal void Start()
    {
        if (HasStarted || Gone || !enabled)
            return;
        HasStarted = true;
        Run(static c => c.Started());
    }

    internal static readonly Action<Component> RunFixedStep = static c => c.FixedStep();
    internal static readonly Action<Component> RunUpdate = static c => c.Update();
    internal static readonly Action<Component> RunLateUpdate = static c => c.LateUpdate();

    /// <summary>A fault in one component is told and costs nothing else.</summary>
    internal void Run(Action<Component> hook)
    {
        try
        {
            hook(this);
        }
        catch (Exception e)
        {
            Log.Error(ToString(), e);
        }
    }
}

/// <summary>Which per-frame hooks a class of component has, so that nobody calls empty ones.</summary>
sealed record Hooks(bool Starts, bool Fixed, bool Updates, bool Late)
{
    static readonly ConcurrentDictionary<Type, Hooks> known = new();

    public static Hooks Of(Type type) =>
        known.GetOrAdd(
            type,
            static t => new(Has(t, "Started"), Has(t, "FixedStep"), Has(t, "Update"), Has(t, "LateUpdate"))
        );

    static bool Has(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
