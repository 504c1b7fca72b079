using R3;
using Vendral.Game.Utils;
using Vendral.GameCore.Core;
using PlayTimer = Vendral.Game.Utils.Timer;

namespace Vendral.Game.UI.Shared;

/// <summary>Counts play time down on a label and a bar. It is seen only while it runs.</summary>
public sealed class TimerContainer : Component
{
    /// <summary>The label tells the time that has passed; the bar shows what is left all the same.</summary>
    readonly bool isCountingUp;

    /// <summary>Leaves out the hours while there are none.</summary>
    readonly bool isSimplify;

    /// <summary>Its own text gets the time as {0}.</summary>
    readonly UIText value = null!;
    readonly Panel? progressBar;
    readonly Subject onComplete = new();
    PlayTimer? timer;
    long shown = -1;

    public Observable<Unit> OnComplete => onComplete;

    /// <summary>Both in seconds of play time. What has ended already completes within the call.</summary>
    public void StartTimer(long startTime, long completeTime)
    {
        timer = null;
        if (startTime >= completeTime)
        {
            Complete();
            return;
        }
        timer = new(Math.Max(0, startTime), completeTime, Complete);
        Node.Active = true;
        Tick();
    }

    public void InstantComplete()
    {
        timer?.Complete();
        timer?.Tick();
    }

    /// <summary>Ends it without a word.</summary>
    public void StopTimer()
    {
        timer?.Stop();
        Node.Active = false;
    }

    protected override void Update() => Tick();

    void Tick()
    {
        if (timer is not { Stopped: false } running || running.Tick())
            return;
        var seconds = isCountingUp ? running.CountdownValue : running.TimerValue;
        if (seconds != shown)
            value.SetText(isSimplify ? WordTimerController.Clock(seconds) : DateUtils.SecondsToHHMMSS(seconds));
        shown = seconds;
        progressBar?.Share = running.NormalizedProgress;
    }

    void Complete()
    {
        Node.Active = false;
        onComplete.OnNext();
    }
}

/// <summary>Shows a number of seconds as a clock does.</summary>
public sealed class WordTimerController : Component
{
    readonly Label timerText = null!;

    /// <summary>"59:59", and from one hour on "01:00:00".</summary>
    public static string Clock(long seconds) => FormatTypeString.ToTimeFormat(seconds);

    public void SetTime(double time) => timerText.Text = Clock((long)time);
}
