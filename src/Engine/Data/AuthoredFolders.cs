namespace Vendral.Engine;

/// <summary>What stands in one data file below a folder, or the fault that makes it unreadable.</summary>
readonly record struct AuthoredFile(string Key, Authored? Root, Fault? Fault);

/// <summary>Reads the data files of a folder once for all data sets, of which the start makes many.</summary>
sealed class AuthoredFolders
{
    readonly Dictionary<string, AuthoredFile[]> read = [];

    public AuthoredFile[] Read(string folder)
    {
        if (read.TryGetValue(folder, out var known))
            return known;
        var found = Assets.List(folder, ".json");
        var files = new AuthoredFile[found.Count];
        Parallel.For(0, files.Length, i => files[i] = Read(found[i], found[i].Key[(folder.Length + 1)..]));
        // what is broken may be mended before it is asked for again
        if (!Array.Exists(files, file => file.Fault != null))
            read[folder] = files;
        return files;
    }

    public void Forget() => read.Clear();

    static AuthoredFile Read(AssetFile file, string key)
    {
        try
        {
            return new(key, Authored.Parse(file.Name, file.Bytes), null);
        }
        catch (ContentException e)
        {
            return new(key, null, e.Faults[0]);
        }
    }
}
