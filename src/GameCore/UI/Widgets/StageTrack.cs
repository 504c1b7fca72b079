namespace Vendral.GameCore.UI.Widgets;

/// <summary>Cards over numbered studs on a line that fills, and perhaps a second row below it. They lean as it is pulled.</summary>
public sealed class StageTrack : Component
{
    const float GlideTime = .4f;
    const float MostTilt = 7.5f;
    const float SpeedForDegree = 30;
    const float TiltRate = 10;

    readonly Node content = null!;
    readonly Node line = null!;
    readonly Panel lineFill = null!;
    readonly Node stageTemplate = null!;

    /// <summary>Content keys of what stands over and under each stud.</summary>
    readonly string upper = "";
    readonly string? lower;

    readonly List<TrackStage> stages = [];
    (int Index, bool AtOnce)? wanted;
    float lastPlace;
    float tilt;

    public IReadOnlyList<TrackStage> Stages => stages;

    /// <summary>In stages: at 2.5 two studs are reached and the line is halfway to the third.</summary>
    public float Progress { get; set; }

    /// <summary>For what its owner lays along it; see <see cref="ShareAt"/>.</summary>
    public Node Line => line;

    Scroll Scroll => Node.Need<Scroll>();

    /// <summary>Makes so many new stages, numbered from 1.</summary>
    public void Fill(int count)
    {
        stages.ForEach(stage => stage.Node.Destroy());
        stages.Clear();
        for (var number = 1; number <= count; number++)
        {
            var stage = stageTemplate.Copy(content).Need<TrackStage>();
            stage.Build($"{number}", upper, lower);
            stages.Add(stage);
        }
    }

    /// <summary>Brings a stage into the middle, as soon as the track is laid out.</summary>
    public void ScrollTo(int index, bool atOnce = false) => wanted = (index, atOnce);

    /// <summary>To the first card that can be taken; without one to the stage that comes next.</summary>
    public void ScrollToPresent(bool atOnce = false)
    {
        var ready = stages.FindIndex(stage => stage.Node.Below<StageCard>(true).Any(c => c.State == StageState.Ready));
        ScrollTo(ready >= 0 ? ready : (int)Progress, atOnce);
    }

    /// <summary>How much of the line a <see cref="Progress"/> fills, once the track is laid out.</summary>
    public float ShareAt(float progress)
    {
        var (start, end) = (line.Place.X, Along(stages[^1]));
        var reached = Math.Clamp((int)progress, 0, stages.Count);
        var from = reached > 0 ? Along(stages[reached - 1]) : start;
        var to = reached < stages.Count ? Along(stages[reached]) : end;
        return (float.Lerp(from, to, progress - reached) - start) / (end - start);
    }

    protected override void LateUpdate()
    {
        line.Active = stages.Count > 0;
        if (stages.Count == 0)
            return;
        Layout.Now();
        if (wanted is var (index, atOnce))
            Centre(stages[Math.Clamp(index, 0, stages.Count - 1)], atOnce);
        wanted = null;
        DrawLine();
        Lean();
    }

    /// <summary>From the left end of the content.</summary>
    float Along(TrackStage stage) => content.ToLocal(stage.Stud.World).X - content.Rect.Low.X;

    void Centre(TrackStage stage, bool atOnce)
    {
        var to = -Math.Clamp(Along(stage) - Node.Size.X / 2, 0, Math.Max(0, content.Size.X - Node.Size.X));
        Scroll.Stop();
        Tween.Stop(content);
        if (atOnce)
            content.Place = content.Place with { X = lastPlace = to };
        else
            content.MoveX(to, GlideTime).On(Loop.Real);
    }

    void DrawLine()
    {
        line.SetSize(0, Along(stages[^1]) - line.Place.X);
        line.World = line.World with { Y = stages[0].Stud.World.Y };
        lineFill.Share = ShareAt(Progress);
        for (var i = 0; i < stages.Count; i++)
            stages[i].IsReached = i < (int)Progress;
    }

    void Lean()
    {
        var (delta, place) = (Loop.Real.Delta, content.Place.X);
        var aim = Math.Clamp((lastPlace - place) / delta / SpeedForDegree, -MostTilt, MostTilt);
        lastPlace = place;
        tilt = Math.Abs(aim - tilt) < .01f ? aim : float.Lerp(tilt, aim, Math.Min(1, delta * TiltRate));
        foreach (var stage in stages)
        {
            stage.Upper.Angle = tilt;
            stage.Lower?.Angle = tilt;
        }
    }
}

/// <summary>One stud of a track with what stands over and under it.</summary>
public sealed class TrackStage : Component
{
    readonly Node stud = null!;
    readonly Label number = null!;
    readonly Node reachedMark = null!;
    readonly ButtonShineAnimationController shineController = null!;

    public Node Upper { get; private set; } = null!;
    public Node? Lower { get; private set; }

    /// <summary>For what its owner hangs on it, such as a button that skips the stage.</summary>
    public Node Stud => stud;

    public string Caption
    {
        set => number.Text = value;
    }

    internal bool IsReached
    {
        set => reachedMark.Active = value;
    }

    /// <summary>Draws the eye to the stud: it grows, gleams and shrinks back.</summary>
    public void Swell(float scale) =>
        new Sequence(this)
            .Then(.5f)
            .Then(stud.Grow(scale, .6f))
            .Then(() => shineController.StartAnimate())
            .Then(.4f)
            .Then(stud.Grow(1, .6f))
            .On(Loop.Real);

    internal void Build(string caption, string upper, string? lower)
    {
        Caption = caption;
        Upper = Templates.Build(upper, Node);
        Upper.Index = 0;
        Lower = lower == null ? null : Templates.Build(lower, Node);
    }
}
