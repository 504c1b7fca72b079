using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Scaling;

/// <summary>Pictures by name.</summary>
public interface IAtlas
{
    /// <summary>Stays the atlas's own; null where it has none.</summary>
    Sprite? Get(string name);

    /// <summary>A handle of the caller's own.</summary>
    AddressableSprite? GetAddressableSprite(string name);
}

/// <summary>Loads each picture when it is first asked for, and remembers what it did not find.</summary>
/// <param name="pathFormat">The key of a picture, with {0} for its name.</param>
public sealed class AddressableAtlas(string pathFormat) : IAtlas, IDisposable
{
    readonly Dictionary<string, (AddressableSprite Handle, Sprite? Sprite)> sprites = [];

    public Sprite? Get(string name)
    {
        if (!sprites.TryGetValue(name, out var entry))
        {
            var handle = GetAddressableSprite(name);
            sprites[name] = entry = (handle, handle.Exists() ? handle.Load() : null);
        }
        return entry.Sprite;
    }

    public AddressableSprite GetAddressableSprite(string name) => new(string.Format(pathFormat, name));

    public void Dispose()
    {
        foreach (var (handle, _) in sprites.Values)
            handle.Dispose();
        sprites.Clear();
    }
}

/// <summary>Holds what it is given; of two pictures with one name the later.</summary>
public sealed class EditableAtlas : IAtlas
{
    readonly Dictionary<string, Sprite> sprites = [];

    public Sprite? Get(string name) => sprites.GetValueOrDefault(name);

    public AddressableSprite? GetAddressableSprite(string name) =>
        Get(name) is { } sprite ? new DirectReferenceSprite(sprite) : null;

    public void AddSprites(IEnumerable<Sprite?> list)
    {
        foreach (var sprite in list.OfType<Sprite>())
            sprites[sprite.Name] = sprite;
    }
}

/// <summary>Gives the empty image on its object a picture of an atlas.</summary>
public sealed class ImageScaler : Component
{
    readonly string key = UICache.Core;
    readonly string spriteName = "";

    /// <summary>Waits for an atlas that is still being filled.</summary>
    protected override void Update()
    {
        var image = Node.Need<Image>();
        if ((image.Sprite ??= UICache.TakeAtlas(key)?.Get(spriteName)) != null)
            Remove();
    }
}
