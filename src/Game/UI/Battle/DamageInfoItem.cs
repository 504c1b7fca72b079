namespace Vendral.Game.UI.Battle;

/// <summary>Something that rises from a unit and fades.</summary>
public interface IDamageInfoItem
{
    Node MainRectTransform { get; }

    void SetValue(string value);

    /// <summary>Rises so far from where it is, in so many seconds.</summary>
    void StartAnimation(float animationYEnd, float animationDuration);
}

/// <summary>A number that rises and fades. It is switched off while it is free for the next one.</summary>
public class DamageInfoItem : Component, IDamageInfoItem, IRising
{
    const float RiseTime = .5f;
    const float FadeTime = .2f;

    /// <summary>Of a digit with its outline, as shares of the letters' size. Measuring each would cost more than drawing it.</summary>
    static readonly Vector2 letter = new(.6f, .98f);

    readonly Label valueText = null!;
    Vector2 start;
    float height;
    float duration;
    float age;

    public Node MainRectTransform => Node;

    /// <summary>The room that it needs: with a blank, or two numbers would read as one.</summary>
    public Vector2 Size => valueText.Style.Size * letter * new Vector2(valueText.Text.Length + 1, 1) * Node.Scale;

    public Rect Ahead =>
        On ? Rect.Around(Node.Position, Size).Union(Rect.Around(start + new Vector2(0, height), Size)) : default;

    /// <summary>All that one of such a size covers while it rises so far.</summary>
    public static Rect Way(Vector2 from, Vector2 size, float rise) =>
        Rect.Around(from, size) with
        {
            Height = size.Y + rise,
        };

    /// <summary>An empty one leaves the text as it is.</summary>
    public virtual void SetValue(string value)
    {
        if (value.Length > 0)
            valueText.Text = value;
    }

    /// <param name="from">In the units of its container.</param>
    public void Rise(Vector2 from, float rise)
    {
        Node.Position = from;
        StartAnimation(rise, RiseTime);
    }

    public void StartAnimation(float animationYEnd, float animationDuration)
    {
        (start, height, duration, age) = (Node.Position, animationYEnd, animationDuration, 0);
        On = true;
        Show(0, 1);
    }

    /// <summary>Unseen, and free for the next one.</summary>
    public void Rest()
    {
        On = false;
        Show(1, 0);
    }

    /// <summary>Whether one that begins to rise there now would touch it. The younger is the faster, and may catch up.</summary>
    public bool IsInTheWay(Vector2 from, Vector2 size, float rise)
    {
        var room = (size + Size) / 2 - new Vector2(.01f);
        if (Math.Abs(from.X - start.X) >= room.X)
            return false;
        var now = from.Y - Node.Position.Y;
        var last = from.Y + rise * Ease.OutQuad.At((duration - age) / RiseTime) - (start.Y + height);
        return now < room.Y && last > -room.Y;
    }

    /// <param name="share">Of its time, that is over.</param>
    protected virtual void Show(float share, float alpha) =>
        (valueText.On, valueText.Colour) = (alpha > 0, Colour.White.Fade(alpha));

    protected override void Update()
    {
        age += Loop.Scaled.Delta;
        if (age >= duration)
        {
            Rest();
            return;
        }
        Node.Position = start + new Vector2(0, height * Ease.OutQuad.At(age / duration));
        Show(age / duration, Math.Min(1, (duration - age) / FadeTime));
    }
}

/// <summary>Tells of a critical hit: a word on a burst of light, and never a number.</summary>
public sealed class CriticalViewItem : DamageInfoItem
{
    readonly Image background = null!;

    public override void SetValue(string value) { }

    protected override void Show(float share, float alpha)
    {
        base.Show(share, alpha);
        (background.On, background.Colour) = (alpha > 0, background.Colour with { A = 1 - share });
    }
}
