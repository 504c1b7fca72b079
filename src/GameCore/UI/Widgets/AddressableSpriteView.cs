using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Shows one picture after another, and lets go of each when the next one comes.</summary>
public class AddressableSpriteView : Image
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
        if (Sprite != null)
            Node.Get<KeepAspect>()?.Ratio = Sprite.Size.X / Sprite.Size.Y;
    }

    public void Clear()
    {
        sprite?.Dispose();
        sprite = null;
        Sprite = null;
    }

    protected override void Destroyed() => Clear();
}

/// <summary>Holds the picture of a key only from its first frame to its end.</summary>
public sealed class AutoAddressableSingleSpriteView : AddressableSpriteView
{
    readonly string singleSprite = "";

    protected override void Started() => SetSprite(new(singleSprite));
}
