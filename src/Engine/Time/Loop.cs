namespace Vendral.Engine;

/// <summary>One of the times that a game counts.</summary>
public sealed class Clock
{
    public float Delta { get; private set; }
    public double Now { get; private set; }

    internal void Move(float by)
    {
        Delta = by;
        Now += by;
    }
}

/// <summary>The steps of a frame, in their order. Drawing comes between frames.</summary>
public enum FrameStep
{
    Input,
    Continue,
    Start,
    Fixed,
    Update,
    Tweens,
    LateUpdate,
    Layout,
    EndOfFrame,
    Remove,
}

/// <summary>
/// Runs the game in equal steps of 1/60 s. Nothing in it reads a real clock: whoever drives it says how much time
/// passed, so the same seed and inputs give the same game with and without a window.
/// </summary>
public static class Loop
{
    public const float Step = 1 / 60f;
    public const int MostStepsAtOnce = 6;

    static LoopState State => Context.Current.Part<LoopState>();

    /// <summary>Frames run so far.</summary>
    public static long Count => State.Count;

    /// <summary>The speed of <see cref="Scaled"/>; a new value counts from the next frame.</summary>
    public static float TimeScale
    {
        get => State.TimeScale;
        set => State.TimeScale = Math.Max(0, value);
    }

    public static Clock Scaled => State.Scaled;
    public static Clock Real => State.Real;

    /// <summary>Seconds since the computer started, sleep included.</summary>
    public static double SinceBoot => State.SinceBoot;

    /// <summary>Real seconds that must still pass before <see cref="Advance"/> runs a frame.</summary>
    internal static double UntilNextFrame => State.UntilNextFrame;

    public static event Action Paused
    {
        add => State.Paused += value;
        remove => State.Paused -= value;
    }

    public static event Action Resumed
    {
        add => State.Resumed += value;
        remove => State.Resumed -= value;
    }

    public static event Action Quitting
    {
        add => State.Quitting += value;
        remove => State.Quitting -= value;
    }

    /// <summary>Runs one step of 1/60 s.</summary>
    public static void Frame() => State.Frame();

    /// <summary>
    /// Runs as many steps as the passed time asks, and answers how many that were. A remainder waits for the next
    /// call; what six steps cannot make up is dropped.
    /// </summary>
    public static int Advance(float elapsed) => State.Advance(elapsed);

    /// <summary>Adds work to a step of every frame, behind what is there already.</summary>
    public static void At(FrameStep step, Action work) => State.Work[(int)step].Add(work);

    /// <summary>The window was minimised or the computer fell asleep: no frame until <see cref="Resume"/>.</summary>
    public static void Pause() => State.Pause();

    public static void Resume() => State.Resume();

    /// <summary>Tells everyone that the program ends; they save before they return.</summary>
    public static void Quit() => State.Quit();

    /// <summary>For a loop without a boot clock: so many seconds went by without a frame.</summary>
    public static void Skip(double seconds) => State.SinceBoot += seconds;

    /// <summary>
    /// Names the time since the computer started: as long as it is the same, <see cref="SinceBoot"/> has only moved on. Null
    /// where nobody can tell.
    /// </summary>
    public static string? Boot
    {
        get => State.Boot;
        set => State.Boot = value;
    }

    /// <summary>Tells this computer from others that use the same files: each has a <see cref="SinceBoot"/> of its own.</summary>
    public static string Computer
    {
        get => State.Computer;
        set => State.Computer = value;
    }

    /// <summary>Gives the loop a clock that counts sleep; without one the frames are added up.</summary>
    public static void UseBootClock(Func<double> clock) => State.UseBootClock(clock);
}

sealed class LoopState
{
    const double SleepGap = 20;

    readonly MainThread main = Context.Current.Part<MainThread>();
    readonly Waits waits = Context.Current.Part<Waits>();
    Func<double>? bootClock;
    double behind;

    public readonly List<Action>[] Work = [.. Enum.GetValues<FrameStep>().Select(_ => new List<Action>())];
    public readonly Clock Scaled = new();
    public readonly Clock Real = new();
    public long Count;
    public float TimeScale = 1;
    public double SinceBoot;
    public string? Boot;
    public string Computer = "";
    public bool IsPaused;
    public Action? Paused;
    public Action? Resumed;
    public Action? Quitting;

    public double UntilNextFrame => Math.Max(0, Loop.Step - behind);

    public void UseBootClock(Func<double> clock)
    {
        bootClock = clock;
        SinceBoot = clock();
    }

    public int Advance(float elapsed)
    {
        if (IsPaused)
            return 0;
        ReadBootClock();
        // a hair more, so that 0.1 s are six steps however the sum was rounded
        behind += elapsed + 1e-6;
        var steps = (int)Math.Min(behind * 60, Loop.MostStepsAtOnce);
        behind = steps == Loop.MostStepsAtOnce ? 0 : Math.Max(0, behind - 1e-6 - steps / 60.0);
        for (var i = 0; i < steps && !IsPaused; i++)
            Frame();
        return steps;
    }

    public void Frame()
    {
        Count++;
        Real.Move(Loop.Step);
        Scaled.Move(Loop.Step * TimeScale);
        if (bootClock == null)
            SinceBoot += Loop.Step;
        Run(FrameStep.Input);
        main.RunPosted();
        waits.RunDue();
        for (var step = FrameStep.Continue; step < FrameStep.EndOfFrame; step++)
            Run(step);
        waits.RunEndOfFrame();
        Run(FrameStep.EndOfFrame);
        Run(FrameStep.Remove);
    }

    public void Pause()
    {
        if (IsPaused)
            return;
        IsPaused = true;
        Raise(Paused);
    }

    public void Resume()
    {
        if (!IsPaused)
            return;
        IsPaused = false;
        behind = 0;
        if (bootClock != null)
            SinceBoot = bootClock();
        Raise(Resumed);
    }

    public void Quit() => Raise(Quitting);

    /// <summary>A sleeping computer cannot say so: it shows as a gap, told as a pause with the old reading.</summary>
    void ReadBootClock()
    {
        if (bootClock == null)
            return;
        var now = bootClock();
        var slept = now - SinceBoot > SleepGap;
        if (slept)
            Raise(Paused);
        SinceBoot = now;
        if (slept)
            Raise(Resumed);
    }

    void Run(FrameStep step)
    {
        var work = Work[(int)step];
        for (var i = 0; i < work.Count; i++)
        {
            try
            {
                work[i]();
            }
            catch (Exception e)
            {
                Log.Error("Loop", e);
            }
        }
    }

    static void Raise(Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                Log.Error("Loop", e);
            }
        }
    }
}
