using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Players;

/// <summary>The head of the figure that a player has chosen, in a square of any size.</summary>
public sealed class FaceView : Component
{
    // in widths of the square: how large the whole figure's picture is, and where its middle lies
    const float FigureSize = 2.25f;
    static readonly Vector2 figureMiddle = new(.43f, .27f);

    readonly PredefinedIconView picture = null!;

    public void Show(Icon? icon) => picture.SetIcon(icon, ProfileConfiguration.Current.ProfileIcons);

    protected override void Created()
    {
        picture.Node.AnchorLow = figureMiddle - new Vector2(FigureSize / 2);
        picture.Node.AnchorHigh = figureMiddle + new Vector2(FigureSize / 2);
    }
}
