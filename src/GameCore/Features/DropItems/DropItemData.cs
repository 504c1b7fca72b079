namespace Vendral.GameCore.Features.DropItems;

/// <summary>A reward to be shown.</summary>
/// <param name="dropTag">Names the kind of counter that it flies to.</param>
/// <param name="globalPos">Where it comes from, in virtual pixels.</param>
public class DropItemData(string dropTag, Sprite? icon, Vector2 globalPos, int minItemsCount = 1, int maxItemsCount = 1)
{
    public string DropTag => dropTag;

    /// <summary>Nothing flies without one.</summary>
    public Sprite? Icon => icon;
    public Vector2 GlobalPos => globalPos;

    /// <summary>Without one the icon has the size that it was drawn for.</summary>
    public Vector2? Size { get; init; }

    /// <summary>Without one, or at 0, the configured radius.</summary>
    public float? SeparationRadius { get; init; }

    /// <summary>Without one, or at -1, the configured pause.</summary>
    public float? PauseBetweenItems { get; init; }

    /// <summary>At least the least number, and below the greatest one.</summary>
    public int RandomItemsCount => Rng.Looks.Range(minItemsCount, maxItemsCount);
}
