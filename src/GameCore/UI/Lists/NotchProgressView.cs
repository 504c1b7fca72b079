namespace Vendral.GameCore.UI.Lists;

/// <summary>A row of marks, of which the first so many are lit. Where there are too many to count, some stand for all.</summary>
public sealed class NotchProgressView : Component
{
    const int Most = 50;

    readonly Node notches = null!;
    readonly Node itemPrefab = null!;
    readonly Sprite activeSprite = null!;
    readonly Sprite inactiveSprite = null!;

    public void UpdateNotches(int totalNotches, int activeNotches)
    {
        var all = Math.Max(1, Math.Max(totalNotches, activeNotches));
        var shown = Math.Min(all, Most);
        var lit = (long)activeNotches * shown / all;
        notches.Fill(
            Enumerable.Range(0, shown),
            itemPrefab,
            (notch, index) => notch.Need<Image>().Sprite = index < lit ? activeSprite : inactiveSprite
        );
    }
}
