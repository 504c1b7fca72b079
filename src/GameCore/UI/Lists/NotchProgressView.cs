namespace Vendral.GameCore.UI.Lists;

/// <summary>A row of marks, of which the first so many are lit.</summary>
public sealed class NotchProgressView : Component
{
    readonly Node notches = null!;
    readonly Node itemPrefab = null!;
    readonly Sprite activeSprite = null!;
    readonly Sprite inactiveSprite = null!;

    public void UpdateNotches(int totalNotches, int activeNotches) =>
        notches.Fill(
            Enumerable.Range(0, Math.Max(0, Math.Max(totalNotches, activeNotches))),
            itemPrefab,
            (notch, index) => notch.Need<Image>().Sprite = index < activeNotches ? activeSprite : inactiveSprite
        );
}
