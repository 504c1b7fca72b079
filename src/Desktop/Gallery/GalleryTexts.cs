namespace Vendral.Desktop.Gallery;

/// <summary>Beside the texts: a group that a slider fades, and one that moves behind its mask.</summary>
public sealed class GalleryTexts : Component
{
    readonly Fade group = null!;
    readonly Slider alpha = null!;
    readonly Node parade = null!;

    protected override void Created()
    {
        alpha.Changed += value => group.Alpha = value;
        parade.MoveX(-parade.Place.X, 4).Ease(Ease.InOutSine).Loop(-1, Loops.Back).On(Loop.Real);
    }
}
