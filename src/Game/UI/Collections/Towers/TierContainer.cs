using Vendral.Game.Data;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>As many stars as a tower has.</summary>
public sealed class TierContainer : Component
{
    readonly Node[] stars = [];

    public void SetTier(int tier)
    {
        foreach (var (index, star) in stars.Index())
            star.Active = index < tier;
    }
}

/// <summary>All stars that a tower can have, in their places on its post.</summary>
public sealed class InfoTierContainer : Component
{
    const float KnockTime = .22f;
    const float Faint = .45f;

    /// <summary>How far a new star stands out before the first knock, and after each.</summary>
    static readonly float[] heights = [2.6f, 1.9f, 1.4f, 1];

    readonly Image[] stars = [];
    readonly Sprite full = null!;
    readonly Sprite empty = null!;
    readonly Sprite locked = null!;

    /// <param name="canUpgrade">The next star is faintly there already.</param>
    public void SetTier(int tier, bool canUpgrade)
    {
        foreach (var (index, star) in stars.Index())
        {
            var isNext = canUpgrade && index == tier;
            Show(star, index < tier || isNext ? full : empty, isNext ? Faint : 1);
        }
    }

    public void SetLocked()
    {
        foreach (var star in stars)
            Show(star, locked, 1);
    }

    /// <summary>Drives the last of so many stars home in three knocks.</summary>
    public void Nail(int tier, Action done)
    {
        var star = stars[Math.Min(tier, stars.Length) - 1].Node;
        star.Scale = new(heights[0]);
        var knocks = new Sequence(star);
        foreach (var height in heights[1..])
            knocks.Then(star.Grow(height, KnockTime).Ease(Ease.InQuad)).Then(Knock);
        knocks.Then(done).On(Loop.Real);
    }

    void Knock()
    {
        Feedback.Play(SfxKeys.stamp);
        Feedback.Bounce(Node);
    }

    static void Show(Image star, Sprite sprite, float alpha)
    {
        Tween.Stop(star.Node);
        (star.Sprite, star.Colour, star.Node.Scale) = (sprite, star.Colour with { A = alpha }, Vector2.One);
    }
}
