namespace Vendral.GameCore.UI.Widgets;

/// <summary>One of the pictures of a <see cref="PredefinedIconsContainer"/>, as a player or a clan has chosen it.</summary>
public sealed class PredefinedIcon(int id = 0)
{
    /// <summary>A negative one is not taken.</summary>
    public int Id
    {
        get;
        set => field = value < 0 ? field : value;
    } = id;
}
