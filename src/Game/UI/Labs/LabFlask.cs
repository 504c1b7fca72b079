namespace Vendral.Game.UI.Labs;

/// <summary>The bar of a lab: a flask that fills, and bubbles while it does.</summary>
public sealed class LabFlask : Component
{
    /// <summary>The share of its height that an empty one still holds.</summary>
    const float Dregs = .22f;
    const float BubblesPerSecond = .7f;

    /// <summary>Cuts the brew off at its own height.</summary>
    readonly Node level = null!;
    readonly Node brew = null!;
    readonly Node[] bubbles = [];

    public void Show(float share, bool isBubbling)
    {
        level.SetSize(1, brew.Size.Y * float.Lerp(Dregs, 1, share));
        foreach (var bubble in bubbles)
            bubble.Active = isBubbling;
    }

    /// <summary>They rise through the neck, and burst above it.</summary>
    protected override void Update()
    {
        for (var i = 0; i < bubbles.Length && bubbles[i].Active; i++)
        {
            var way = (float)((Loop.Real.Now * BubblesPerSecond + (double)i / bubbles.Length) % 1);
            var sway = MathF.Sin(i * 2.4f + way * 7) * 6 * (1 - way) * (1 - way);
            bubbles[i].Place = new(sway, 4 + way * Node.Size.Y);
            bubbles[i].Scale = new(.5f + way * .7f);
        }
    }
}
