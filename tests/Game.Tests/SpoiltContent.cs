namespace Vendral.Game.Tests;

/// <summary>The shipped content but for what is changed in some of its files.</summary>
class SpoiltContent : IDisposable
{
    public SpoiltContent(string file, string good, string bad)
        : this((file, text => text.Replace(good, bad))) { }

    protected SpoiltContent(params IReadOnlyList<(string File, Func<string, string> Change)> changes)
    {
        var shipped = new Setup().Content;
        var own = changes.Select(change => change.File.Split('/')[0]).ToHashSet();
        foreach (var folder in Directory.GetDirectories(shipped).Select(f => Path.GetFileName(f)))
            if (!own.Contains(folder))
                Directory.CreateSymbolicLink(Path.Combine(Folder, folder), Path.Combine(shipped, folder));
        foreach (var folder in own)
        foreach (var path in Directory.GetFiles(Path.Combine(shipped, folder), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(Folder, Path.GetRelativePath(shipped, path));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(path, copy);
        }
        foreach (var (file, change) in changes)
        {
            var spoilt = Path.Combine(Folder, file);
            File.WriteAllText(spoilt, change(File.ReadAllText(spoilt)));
        }
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose() => Directory.Delete(Folder, true);
}
