namespace Vendral.Game.Battle.Views;

/// <summary>The tints of a figure. The newest one is seen, and the figure blends to it.</summary>
sealed class ColorHolder
{
    /// <summary>A second brings it so much nearer.</summary>
    const float Pace = 0.6f;

    /// <summary>How much of a tint is seen; the rest is the figure's own colours.</summary>
    const float Strength = 0.4f;

    /// <summary>A blow lights a figure up like paper before a lamp: in red it would look like one of the enemy's.</summary>
    static readonly Colour lamp = Colour.Parse("FFD070");

    readonly List<Colour> colors = [];
    float delta;

    public Colour GetColor() => colors.Count > 0 ? colors[^1] : Colour.White;

    /// <summary>What the figure looks like with it.</summary>
    public Colour Tint => Colour.Mix(Colour.White, GetColor() == VfxColors.Hit ? lamp : GetColor(), Strength);

    /// <summary>False for one that it has already.</summary>
    public bool AddColor(Colour color)
    {
        if (colors.Contains(color))
            return false;
        colors.Add(color);
        delta = 0;
        return true;
    }

    public void RemoveColor(Colour color)
    {
        if (colors.Remove(color))
            delta = 0;
    }

    /// <summary>One frame nearer, from the colour that the figure has now.</summary>
    public Colour Blend(Colour from)
    {
        delta = Math.Min(1, delta + Pace * Loop.Real.Delta);
        return Colour.Mix(from, Tint, delta);
    }

    public void Clear() => colors.Clear();
}
