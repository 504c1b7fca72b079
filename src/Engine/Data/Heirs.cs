namespace Vendral.Engine;

/// <summary>Single files that say only what sets them apart from another one of their folder.</summary>
static class Heirs
{
    /// <summary>The file laid over what its "inherits" names.</summary>
    public static Authored Read(AssetFile file, int depth = 0)
    {
        var own = Authored.Parse(file.Name, file.Bytes);
        if (own["inherits"] is not { Text: { } name } inherits)
            return own;
        var folder = file.Key[..(file.Key.LastIndexOf('/') + 1)];
        if (depth > 8 || Assets.Find(folder + name, ".json") is not { } basis)
            throw inherits.Fault($"there is no \"{name}\" beside it to inherit from");
        return Read(basis, depth + 1).With(own);
    }
}
