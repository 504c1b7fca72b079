using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>What a repeated tween does after each round.</summary>
public enum Loops
{
    /// <summary>Begins again where it began first.</summary>
    Restart,

    /// <summary>Goes back the way it came.</summary>
    Back,

    /// <summary>Goes on from its end by the same amount.</summary>
    Add,
}

/// <summary>
/// A change that takes time. It first moves in the frame after the one that made it, never stops another one by
/// itself, and ends in silence with its target, an object or a component. Awaited, it goes on when it ended or was
/// stopped.
/// </summary>
public class Tween
{
    // times are sums of rounded steps: what ends within a hair of one ends in it
    protected const double Hair = 1e-6;

    double seconds;
    double delay;
    int times = 1;
    Loops loops;
    Ease ease = Vendral.Engine.Ease.OutQuad;
    Clock clock = Engine.Loop.Scaled;
    double read;
    double time;
    int round;
    bool begun;
    Action? started;
    Action<float>? stepped;
    Action? ended;
    List<Action>? waiters;

    protected Tween(object target, double seconds)
    {
        Target = target;
        this.seconds = Math.Max(0, seconds);
        read = clock.Now;
        Context.Current.Part<Tweens>().Running.Add(this);
    }

    protected object Target { get; }

    /// <summary>Neither ended nor stopped, though it may stand still.</summary>
    public bool Running => !Over && !IsGone;

    /// <summary>Ended, stopped, or left by its target for good.</summary>
    internal bool Over { get; private set; }

    /// <summary>Moved by a sequence instead of by itself.</summary>
    internal bool IsPart { get; set; }

    /// <summary>All rounds and the delay before them.</summary>
    internal double Length => times < 0 ? double.PositiveInfinity : delay + seconds * times;

    bool IsGone => Target is Node { Gone: true } or Component { Gone: true };

    public static Tween To(object target, Func<float> get, Action<float> set, float end, float seconds) =>
        new ValueTween<float>(target, get, set, _ => end, Mix, seconds);

    public static Tween To(object target, Func<Vector2> get, Action<Vector2> set, Vector2 end, float seconds) =>
        new ValueTween<Vector2>(target, get, set, _ => end, Mix, seconds);

    public static Tween To(object target, Func<Colour> get, Action<Colour> set, Colour end, float seconds) =>
        new ValueTween<Colour>(target, get, set, _ => end, Colour.Mix, seconds);

    /// <summary>Goes on by an amount from where it begins.</summary>
    public static Tween By(object target, Func<float> get, Action<float> set, float amount, float seconds) =>
        new ValueTween<float>(target, get, set, start => start + amount, Mix, seconds);

    /// <summary>Calls once the time has passed, unless the target is gone by then.</summary>
    public static Tween Later(object target, float seconds, Action action) => new Tween(target, seconds).OnEnd(action);

    /// <summary>
    /// Stops all that changes this very target: what its object's other components do goes on. Completed ones jump to
    /// their end and say so, but calls inside a sequence are left out; endless ones just stop.
    /// </summary>
    public static void Stop(object target, bool complete = false)
    {
        var running = Context.Current.Part<Tweens>().Running;
        for (int i = 0, count = running.Count; i < count; i++)
            if (!running[i].IsPart)
                running[i].StopFor(target, complete);
    }

    /// <summary>Stops what changes an object or any component on it.</summary>
    public static void StopAll(Node node, bool complete = false)
    {
        Stop(node, complete);
        for (var i = 0; i < node.Components.Count; i++)
            Stop(node.Components[i], complete);
    }

    /// <summary>Without one it slows down towards its end.</summary>
    public Tween Ease(Ease ease)
    {
        this.ease = ease;
        return this;
    }

    /// <summary>Waits first; the value to start from is read afterwards.</summary>
    public Tween Delay(float seconds)
    {
        delay = Math.Max(0, seconds);
        return this;
    }

    /// <summary>Without one it follows the battle's time.</summary>
    public Tween On(Clock clock)
    {
        this.clock = clock;
        read = clock.Now;
        return this;
    }

    /// <summary>Runs this many rounds; -1 never ends.</summary>
    public Tween Loop(int times = -1, Loops loops = Loops.Restart)
    {
        (this.times, this.loops) = (times, loops);
        return this;
    }

    /// <summary>Called when its delay has passed and it begins.</summary>
    public Tween OnStart(Action action)
    {
        started += action;
        return this;
    }

    /// <summary>Called after each change with the share of the round's time that has passed.</summary>
    public Tween OnStep(Action<float> action)
    {
        stepped += action;
        return this;
    }

    public Tween OnEnd(Action action)
    {
        ended += action;
        return this;
    }

    public void Stop(bool complete = false)
    {
        if (Over)
            return;
        if (complete && times >= 0 && !IsGone)
        {
            Finish();
            stepped?.Invoke(1);
            End(ended);
        }
        else
            End(null);
    }

    public Awaiter GetAwaiter() => new(this);

    public override string ToString() => $"{GetType().Name} of {Target}";

    internal void Step()
    {
        if (IsGone)
        {
            End(null);
            return;
        }
        time += clock.Now - read;
        read = clock.Now;
        if (Seek(time) && !Over)
            End(ended);
    }

    /// <summary>Shows a moment counted from the start, delay included; answers whether that was the last one.</summary>
    internal bool Seek(double at)
    {
        at -= delay;
        if (at < -Hair && !begun)
            return false;
        if (!begun)
        {
            begun = true;
            Begin();
            started?.Invoke();
            if (!Running)
                return false;
        }
        var last = times >= 0 && at + Hair >= seconds * times;
        var now =
            last ? Math.Max(0, times - 1)
            : seconds > 0 ? (int)((at + Hair) / seconds)
            : round + 1;
        for (; round < now; round++)
        {
            Show(1);
            if (loops != Loops.Back)
                Rewind(loops == Loops.Add);
        }
        round = now;
        var share =
            last || seconds <= 0 ? 1
            : at <= 0 ? 0
            : (float)(at / seconds - now);
        Show(share);
        stepped?.Invoke(share);
        return last;
    }

    /// <summary>Goes to the end without a word.</summary>
    internal virtual void Finish()
    {
        if (!begun)
            Begin();
        begun = true;
        round = Math.Max(0, times - 1);
        Show(1);
    }

    /// <summary>Makes a part of a sequence ready for its next round.</summary>
    internal virtual void Again(bool fromHere)
    {
        round = 0;
        if (fromHere)
            begun = false;
        else if (begun)
            Show(0);
    }

    /// <summary>A part has come to its end, maybe not for the last time.</summary>
    internal void TellEnd() => ended?.Invoke();

    internal void Fail() => End(null);

    internal virtual void StopFor(object which, bool complete)
    {
        if (ReferenceEquals(Target, which))
            Stop(complete);
    }

    protected void Lengthen(double to) => seconds = Math.Max(seconds, to);

    protected virtual void Begin() { }

    /// <summary>Shows a share of the way, which an easing may take beyond 0 and 1.</summary>
    protected virtual void Apply(float share) { }

    /// <summary>Comes between two rounds: the next one begins where the first did, or from here.</summary>
    protected virtual void Rewind(bool fromHere) { }

    static float Mix(float a, float b, float share) => a + (b - a) * share;

    static Vector2 Mix(Vector2 a, Vector2 b, float share) => a + (b - a) * share;

    void Show(float share) => Apply(ease.At(loops == Loops.Back && round % 2 == 1 ? 1 - share : share));

    void End(Action? tell)
    {
        Over = true;
        tell?.Invoke();
        if (waiters == null)
            return;
        var main = Context.Current.Part<MainThread>();
        foreach (var waiter in waiters)
            main.Run(waiter);
        waiters = null;
    }

    public readonly struct Awaiter(Tween tween) : INotifyCompletion
    {
        public bool IsCompleted => tween.Over;

        public void GetResult()
        {
            if (tween.IsGone)
                throw new OperationCanceledException();
        }

        public void OnCompleted(Action continuation) => (tween.waiters ??= []).Add(continuation);
    }
}
