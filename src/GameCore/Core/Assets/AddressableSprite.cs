namespace Vendral.GameCore.Core;

/// <summary>A picture; "file#name" is one of a file with many. Settings hold handles as patterns for views.</summary>
public class AddressableSprite(string key) : BaseAddressableAsset<Sprite>(key)
{
    /// <summary>A handle of the same picture for one view, which disposes it.</summary>
    public virtual AddressableSprite TransientInstance => (AddressableSprite)Clone();

    protected override Task Prepare(Sprite loaded)
    {
        var baking = loaded.Prepare();
        // else a picture of the whole screen would lack this one on a busy computer
        Background.Note(baking);
        return baking;
    }
}

/// <summary>A picture that is there already.</summary>
public sealed class DirectReferenceSprite(Sprite sprite) : AddressableSprite(sprite.Name)
{
    public override AddressableSprite TransientInstance => this;

    public override bool Exists() => true;

    protected override Sprite? DoLoad() => sprite;

    protected override void DoRelease(Sprite loaded) { }
}
