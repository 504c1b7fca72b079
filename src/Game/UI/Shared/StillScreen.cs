using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shared;

/// <summary>Keeps the last page in sight until the next one is whole, which mostly takes a few frames.</summary>
public sealed class StillScreen : LoadingScreenContainer
{
    /// <summary>Seconds after which the player is told that something loads.</summary>
    const float Patience = .4f;

    readonly Node loader = null!;
    double begun;

    public override bool IsOpaque => true;

    public override Task Fade(float finalAlpha, bool cancel)
    {
        if (finalAlpha == 0)
            return base.Fade(finalAlpha, cancel);
        Shown = finalAlpha;
        // the one that holds the last page
        return Painter.NextPicture(Token);
    }

    protected override void Enabled() => begun = Loop.Real.Now;

    protected override void Update() => loader.Active = Loop.Real.Now - begun > Patience;
}
