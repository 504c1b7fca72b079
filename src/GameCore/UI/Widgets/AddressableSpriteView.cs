using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Shows one picture after another, and lets go of each when the next one comes.</summary>
public sealed class AddressableSpriteView : Image
{
    /// <summary>Takes the size that the picture was drawn for.</summary>
    readonly bool setNativeSize;

    AddressableSprite? sprite;

    /// <summary>The handle stays the caller's.</summary>
    public void SetSprite(AddressableSprite? addressableSprite)
    {
        Clear();
        sprite = addressableSprite?.TransientInstance;
        Sprite = sprite?.Load();
        if (setNativeSize)
            Natural();
    }

    public void Clear()
    {
        sprite?.Dispose();
        sprite = null;
        Sprite = null;
    }

    protected override void Destroyed() => Clear();
}
