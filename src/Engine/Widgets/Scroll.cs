namespace Vendral.Engine;

/// <summary>
/// Moves content behind a window: pulled, thrown, sprung back at its ends, or set by code. Keys move it from a control in
/// it, or from itself where it has none.
/// </summary>
public class Scroll : Component, IDrag, IWheel, IFocus
{
    const float WheelStep = 40;
    const float Slowing = .135f;
    const float Springing = .1f;

    /// <summary>What moves.</summary>
    public Node Content = null!;

    /// <summary>The window; without one the own object.</summary>
    public Node? View;

    public bool X;
    public bool Y = true;

    /// <summary>Knows no ends: whoever fills the content stops it, and answers the wheel.</summary>
    public bool Free;

    /// <summary>Own units a second.</summary>
    public Vector2 Speed;

    bool isDragged;
    Vector2 last;

    /// <summary>Once a frame in which the content moved, whoever moved it.</summary>
    public event Action? Changed;

    /// <summary>The wheel was turned by these steps, upwards above 0, where the content could go no further.</summary>
    public event Action<float>? WheeledPastEnd;

    public bool IsDragged => isDragged;

    /// <summary>There is more than the window shows.</summary>
    internal bool HidesAny => X && Hidden(0) >= 1 || Y && Hidden(1) >= 1;

    /// <summary>0 at the left and lower end, 1 at the right and upper one. Where it does not scroll, a new value moves nothing.</summary>
    public Vector2 At
    {
        get => new(Share(0), Share(1));
        set
        {
            for (var axis = 0; axis < 2; axis++)
                if (Goes(axis))
                    Move(axis, Bounds(axis).Low - Window.Rect.Low[axis] + value[axis] * Hidden(axis));
        }
    }

    Node Window => View ?? Node;

    public void Stop() => Speed = default;

    /// <summary>Stops, and ends a pull although the pointer is still held.</summary>
    public void LetGo()
    {
        isDragged = false;
        Stop();
    }

    /// <summary>Brings something in the content to the middle of the window, unless it is in sight as a whole.</summary>
    public void Show(Node node)
    {
        Stop();
        var (low, high) = (Window.ToLocal(node.WorldRect.Low), Window.ToLocal(node.WorldRect.High));
        for (var axis = 0; axis < 2; axis++)
            if (Goes(axis) && (low[axis] < Window.Rect.Low[axis] - .5f || high[axis] > Window.Rect.High[axis] + .5f))
                Move(axis, Possible(axis, (low[axis] + high[axis]) / 2 - Window.Rect.Centre[axis]));
    }

    public bool Takes(Vector2 direction) => Math.Abs(direction.X) > Math.Abs(direction.Y) ? X : Y;

    public void Ready(PointerEvent e) => Stop();

    public void Begin(PointerEvent e) => isDragged = On;

    public void Drag(PointerEvent e)
    {
        if (!On || !isDragged)
            return;
        var by = e.In(Window) - Window.ToLocal(e.Place - e.Delta);
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Goes(axis))
                continue;
            // beyond an end the content follows ever less
            var over = Math.Abs(Over(axis));
            var size = Math.Max(1, Window.Size[axis]);
            Move(axis, -by[axis] * (over > 0 ? Math.Max(.1f, .5f - over / size) : 1));
        }
    }

    public void End(PointerEvent e) => isDragged = false;

    public void Wheel(PointerEvent e, Vector2 steps)
    {
        if (!On)
            return;
        Stop();
        var axis = Y && !(X && Math.Abs(steps.X) > Math.Abs(steps.Y)) ? 1 : 0;
        var by = axis == 1 ? steps.Y * WheelStep : (steps.X - steps.Y) * WheelStep;
        var possible = Possible(axis, by);
        Move(axis, possible);
        if (by != 0 && Math.Abs(possible) < .01f)
            WheeledPastEnd?.Invoke(by / WheelStep);
    }

    public void Focused() => FocusRing.Show(Node);

    public void Unfocused() => FocusRing.Hide(Node);

    public bool Keyed(InputEvent.KeyDown key) => false;

    protected override void Enabled()
    {
        last = Content.Place;
        isDragged = false;
    }

    protected override void Disabled() => Stop();

    protected override void LateUpdate()
    {
        var delta = Loop.Real.Delta;
        if (isDragged)
            Speed = Vector2.Lerp(Speed, (Content.Place - last) / delta, Math.Min(1, delta * 10));
        else
            Drift(delta);
        if (Content.Place == last)
            return;
        last = Content.Place;
        Changed?.Invoke();
    }

    void Drift(float delta)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Goes(axis))
                continue;
            if (!Free && Over(axis) is not 0 and var over)
            {
                var speed = Speed[axis];
                var left = Spring(over, ref speed, delta);
                Speed[axis] = Math.Abs(left) < .05f ? 0 : speed;
                Move(axis, Math.Abs(left) < .05f ? over : over - left);
                continue;
            }
            Speed[axis] *= MathF.Pow(Slowing, delta);
            if (Math.Abs(Speed[axis]) < 1)
                Speed[axis] = 0;
            if (Speed[axis] != 0)
                Move(axis, -Speed[axis] * delta);
        }
    }

    /// <summary>A critically damped spring: what is left of a distance after some time.</summary>
    static float Spring(float distance, ref float speed, float delta)
    {
        const float pull = 2 / Springing;
        var fall = MathF.Exp(-pull * delta);
        var drive = (speed + pull * distance) * delta;
        speed = (speed - pull * drive) * fall;
        return (distance + drive) * fall;
    }

    bool Goes(int axis) => axis == 0 ? X : Y;

    /// <summary>So much of a way that the window does not look beyond an end.</summary>
    float Possible(int axis, float by)
    {
        var (low, high) = Bounds(axis);
        var window = Window.Rect;
        return Math.Clamp(by, Math.Min(0, low - window.Low[axis]), Math.Max(0, high - window.High[axis]));
    }

    /// <summary>Moves the window over the content, so the content goes the other way.</summary>
    void Move(int axis, float by)
    {
        if (by == 0 || !float.IsFinite(by))
            return;
        var place = Content.Place;
        place[axis] -= by;
        Content.Place = place;
    }

    /// <summary>The content's ends in the window's units.</summary>
    (float Low, float High) Bounds(int axis)
    {
        var rect = Content.WorldRect;
        return (Window.ToLocal(rect.Low)[axis], Window.ToLocal(rect.High)[axis]);
    }

    float Hidden(int axis)
    {
        var (low, high) = Bounds(axis);
        return Math.Max(0, high - low - Window.Size[axis]);
    }

    float Share(int axis)
    {
        var (low, _) = Bounds(axis);
        var before = Window.Rect.Low[axis] - low;
        var hidden = Hidden(axis);
        return hidden <= 0 ? (before > 0 ? 1 : 0) : before / hidden;
    }

    /// <summary>How far the window looks beyond an end; short content belongs to the left and the top.</summary>
    float Over(int axis)
    {
        var (low, high) = Bounds(axis);
        var window = Window.Rect;
        var before = low - window.Low[axis];
        var behind = high - window.High[axis];
        if (Hidden(axis) <= 0)
            return axis == 0 ? before : behind;
        return before > 0 ? before
            : behind < 0 ? behind
            : 0;
    }
}
