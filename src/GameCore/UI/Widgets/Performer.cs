namespace Vendral.GameCore.UI.Widgets;

/// <summary>Lets the figure on its object stand in a screen and show its art now and then, however the battle's time runs.</summary>
public sealed class Performer : Component
{
    const string Idle = "idle_1";

    /// <summary>The animation that it shows off with.</summary>
    readonly string act = "skill_1";

    /// <summary>Seconds that it stands between two acts, the least and the most.</summary>
    readonly Vector2 rest = new(.6f, 1.6f);
    SkeletonView? view;
    float untilNext;
    bool isActing;

    /// <param name="look">The key of a figure; without one nobody stands here.</param>
    public void Show(string? look)
    {
        Node.Active = look != null;
        if (look == null)
            return;
        view = Node.Need<SkeletonView>();
        view.Auto = Loop.Real;
        view.Skeleton.Set(Assets.Load<Look>(look));
        Rest();
    }

    public void Act() => (isActing, untilNext) = (true, view?.Skeleton.Play(act, false)?.Length ?? 0);

    protected override void Update()
    {
        if ((untilNext -= Loop.Real.Delta) > 0)
            return;
        if (isActing)
            Rest();
        else
            Act();
    }

    void Rest()
    {
        view?.Skeleton.Play(Idle, true);
        (isActing, untilNext) = (false, Rng.Looks.Range(rest.X, rest.Y));
    }
}
