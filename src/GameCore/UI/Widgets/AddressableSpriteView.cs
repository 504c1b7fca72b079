using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Shows one picture after another, and lets go of each when the next one comes.</summary>
public class AddressableSpriteView : Image
{
    /// <summary>Takes the size that the picture was drawn for.</summary>
    readonly bool setNativeSize;

    /// <summary>Nothing is seen of a picture until all of it is there, in place of a blurred one.</summary>
    readonly bool presetImageTransparency;

    AddressableSprite? sprite;
    float defaultAlpha;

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
        if (presetImageTransparency && sprite != null)
            AppearWhenLoaded(sprite).Forget();
    }

    public void Clear()
    {
        sprite?.Dispose();
        sprite = null;
        Sprite = null;
    }

    protected override void Created() => defaultAlpha = Colour.A;

    protected override void Destroyed() => Clear();

    async Task AppearWhenLoaded(AddressableSprite shown)
    {
        Colour = Colour with { A = 0 };
        await shown.LoadAsync();
        if (sprite == shown)
            Colour = Colour with { A = defaultAlpha };
    }
}

/// <summary>Holds the picture of a key only from its first frame to its end.</summary>
public sealed class AutoAddressableSingleSpriteView : AddressableSpriteView
{
    readonly string singleSprite = "";

    protected override void Started() => SetSprite(new(singleSprite));
}
