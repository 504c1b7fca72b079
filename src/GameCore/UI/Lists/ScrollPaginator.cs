using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Lists;

/// <summary>Lets the scroll view on its object come to rest only where a page begins.</summary>
public sealed class ScrollPaginator : Component, IDrag, IWheel
{
    /// <summary>A release at this speed is a throw to the next page; times are seconds, lengths interface units.</summary>
    readonly float moveNextVelocity = 100;
    readonly float minVelocity = 100;

    /// <summary>The longest way takes no longer than this; 0 sets no limit.</summary>
    readonly float maxTimeMoveToPos;

    /// <summary>A slow pull farther than this goes to the neighbour; 0 always goes to the nearest page.</summary>
    readonly float minDistanceToNextItem;

    /// <summary>A throw counts from where the content is by then, not from where it was taken.</summary>
    readonly bool canSkipPagesByFling = true;

    /// <summary>0 is the length of the window.</summary>
    readonly float pageSize;

    int page;
    int? lockIndex;
    float startDrag;
    bool onDrag;
    Tween? glide;

    /// <summary>The player, or code, chose another page; the content may still be on its way.</summary>
    public event Block<int>? OnPageSelected;

    public event Block<int>? OnEndMove;

    /// <summary>The number of the page at the content's own beginning.</summary>
    public int IndexOffset { get; set; }

    /// <summary>The pages that there are; without them the content decides.</summary>
    public (int First, int Last)? Pages { get; set; }

    public int CurrentPage => page + IndexOffset;

    Scroll Scroll => Node.Need<Scroll>();
    int Axis => Scroll.X ? 0 : 1;
    int Sign => Scroll.X ? -1 : 1;
    float Window => (Scroll.View ?? Node).Size[Axis];
    float PageSize => pageSize > 0 ? pageSize : Window;

    /// <summary>How far the window is from the content's beginning.</summary>
    float Position
    {
        get => Scroll.Content.Place[Axis] * Sign;
        set
        {
            var place = Scroll.Content.Place;
            place[Axis] = value * Sign;
            Scroll.Content.Place = place;
        }
    }

    /// <param name="index">Counted from the content's own beginning, without <see cref="IndexOffset"/>.</param>
    /// <param name="force">At once, and without a word.</param>
    public void MoveToIndex(int index, bool force = false)
    {
        if (!force)
        {
            Glide(index, moveNextVelocity);
            return;
        }
        Tween.Stop(this);
        Scroll.Stop();
        page = Limit(index);
        Position = PositionOf(page);
    }

    /// <summary>Keeps to one page until <see cref="Unlock"/>.</summary>
    public void LockOnIndex(int index, bool force = false)
    {
        lockIndex = index;
        MoveToIndex(index, force);
    }

    public void Unlock() => lockIndex = null;

    /// <summary>The content was filled anew, from its beginning.</summary>
    public void ResetSelectedPageIndex() => Select(0);

    public bool Takes(Vector2 direction) => Scroll.Takes(direction);

    public void Ready(PointerEvent e) => Tween.Stop(this);

    public void Begin(PointerEvent e) => (onDrag, startDrag) = (true, Position);

    public void Drag(PointerEvent e) { }

    public void End(PointerEvent e)
    {
        onDrag = false;
        var speed = Scroll.Speed[Axis] * Sign;
        Glide(PageBehind(speed), speed);
    }

    public void Wheel(PointerEvent e, Vector2 steps) =>
        Glide(page + (steps.Y - steps.X < 0 ? 1 : -1), moveNextVelocity);

    /// <summary>The view itself would spring back only to its own ends.</summary>
    protected override void Created() => Scroll.Free = true;

    /// <summary>Whatever left it between two pages.</summary>
    protected override void LateUpdate()
    {
        if (glide is not { Running: true } && !onDrag && !Input.AnyHeld && Position != PositionOf(page))
            Glide(Nearest(Position), 0);
    }

    int PageBehind(float speed)
    {
        var moved = Position - startDrag;
        if (Math.Abs(speed) >= moveNextVelocity)
            return canSkipPagesByFling ? Next(Position, speed) : Nearest(startDrag) + Math.Sign(speed);
        if (minDistanceToNextItem > 0 && Math.Abs(moved) > minDistanceToNextItem)
            return Nearest(startDrag) + Math.Sign(moved);
        return Nearest(Position);
    }

    int Next(float position, float direction) =>
        (int)(direction > 0 ? MathF.Ceiling(position / PageSize) : MathF.Floor(position / PageSize));

    int Nearest(float position) => (int)MathF.Ceiling(position / PageSize - .5f);

    int Limit(int wanted) =>
        lockIndex
        ?? (
            Pages is var (first, last)
                ? Math.Clamp(wanted, first - IndexOffset, Math.Max(first, last) - IndexOffset)
                : Math.Clamp(wanted, 0, Math.Max(0, (int)MathF.Ceiling(Farthest / PageSize)))
        );

    /// <summary>The last page may be a part of one.</summary>
    float PositionOf(int page) => Pages == null ? Math.Min(page * PageSize, Math.Max(0, Farthest)) : page * PageSize;

    float Farthest => Scroll.Content.Size[Axis] - Window;

    void Select(int next)
    {
        if (next == page)
            return;
        page = next;
        OnPageSelected.SafeInvoke(CurrentPage);
    }

    void Glide(int wanted, float speed)
    {
        Tween.Stop(this);
        Scroll.Stop();
        Select(Limit(wanted));
        var to = PositionOf(page);
        var seconds = Math.Abs(to - Position) / Math.Max(Math.Abs(speed), minVelocity);
        if (maxTimeMoveToPos > 0)
            seconds = Math.Min(seconds, maxTimeMoveToPos);
        glide = Tween
            .To(this, () => Position, p => Position = p, to, seconds)
            .On(Loop.Real)
            .OnEnd(() => OnEndMove.SafeInvoke(CurrentPage));
    }
}
