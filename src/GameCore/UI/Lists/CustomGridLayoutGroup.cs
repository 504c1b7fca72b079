namespace Vendral.GameCore.UI.Lists;

/// <summary>A grid whose last line, if it is not full, is aligned for itself.</summary>
public sealed class CustomGridLayoutGroup : Cells
{
    public CustomGridLayoutGroup() => LastAlone = true;
}
