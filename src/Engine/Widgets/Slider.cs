/*
 * Keeps a number between two limits and lets a fill panel and a handle follow it. Presses, drags
 * and arrow keys all set Value, which limits the number, stores it through SetQuietly and only
 * then raises Changed. SetQuietly by itself moves the bar without raising the event.
 */
namespace Vendral.Engine;

/// <summary>A number between two others, dragged or shown as a bar.</summary>
public class Slider : Control, IDrag
{
    float value;
    float min;
    float max = 1;

    /// <summary>Seen from the left to the value.</summary>
    public Panel? Fill;

    /// <summary>Stands at the value.</summary>
    public Node? Handle;

    public bool Whole;

    public event Action<float>? Changed;

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Value = this.value;
            Follow();
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            // The old number goes through the new limits and may raise Changed. Follow is still
            // needed when it stays: 5 of 10 is a share of .5, 5 of 20 only .25.
            Value = this.value;
            Follow();
        }
    }

    public float Value
    {
        get => value;
        set
        {
            var next = Limit(value);
            if (next == this.value)
                return;
            SetQuietly(next);
            Changed?.Invoke(next);
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float Share => max > min ? (value - min) / (max - min) : 0;

    public void SetQuietly(float value)
    {
        this.value = Limit(value);
        Follow();
    }

    public override void Down(PointerEvent e)
    {
        base.Down(e);
        MoveTo(e);
    }

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e) { }

    public void Drag(PointerEvent e) => MoveTo(e);

    public void End(PointerEvent e) { }

    public override bool Keyed(InputEvent.KeyDown key)
    {
        var by = key.Key switch
        {
            Key.Left => -1,
            Key.Right => 1,
            _ => 0,
        };
        if (by == 0 || !Usable)
            return false;
        Value += by * (Whole ? 1 : (max - min) / 20);
        return true;
    }

    protected override void Created() => Follow();

    protected override void Show(ControlState state, bool instant)
    {
        base.Show(state, instant);
        Handle?.Get<Panel>()?.State = state;
    }

    float Limit(float value)
    {
        // NaN would pass through Clamp and, being unequal even to itself, raise Changed at each
        // setting.
        if (float.IsNaN(value))
            value = 0;
        if (Whole)
            value = MathF.Round(value);
        // Clamp throws when its bounds are crossed, as they are while Min is already 5 and max
        // still 1; ordered, they allow 1 to 5.
        return Math.Clamp(value, Math.Min(min, max), Math.Max(min, max));
    }

    void MoveTo(PointerEvent e)
    {
        if (!Usable)
            return;
        var rect = Node.Rect;
        Value = min + (max - min) * Math.Clamp((e.In(Node).X - rect.Left) / rect.Width, 0, 1);
    }

    void Follow()
    {
        Fill?.Share = Share;
        if (Handle == null)
            return;
        Handle.AnchorLow = new(Share, Handle.AnchorLow.Y);
        Handle.AnchorHigh = new(Share, Handle.AnchorHigh.Y);
    }
}
