namespace Vendral.Clans.Kit;

/// <summary>A dot that tells how much waits behind a button.</summary>
public class CountMark : Component
{
    const int MostShown = 9;

    readonly Node mark = null!;
    readonly Label? counter;

    public event Block? OnActivityChange;

    public int EventsCount { get; private set; }
    public bool MarkActive => EventsCount > 0;

    public void Show(int count)
    {
        if (count == EventsCount)
            return;
        EventsCount = count;
        mark.Active = MarkActive;
        counter?.Text = count > MostShown ? "!" : $"{count}";
        OnActivityChange.SafeInvoke();
    }
}

/// <summary>Slides in from the right by its own width, inside something that clips it.</summary>
public sealed class SlidingMark : Component
{
    const float SlideTime = .2f;

    /// <param name="force">At once.</param>
    public void Show(bool force = false) => SlideTo(0, Ease.OutQuad, force);

    /// <inheritdoc cref="Show"/>
    public void Hide(bool force = false) => SlideTo(Node.Size.X, Ease.InQuad, force);

    void SlideTo(float x, Ease ease, bool force)
    {
        Tween.Stop(Node);
        if (force)
            Node.Place = new(x, 0);
        else
            Node.Move(new(x, 0), SlideTime).Ease(ease).On(Loop.Real);
    }
}
