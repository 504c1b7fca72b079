namespace Vendral.Game.Tests;

/// <summary>The shipped content but for one text in one file.</summary>
sealed class SpoiltContent : IDisposable
{
    public SpoiltContent(string file, string good, string bad)
    {
        var shipped = new Setup().Content;
        var own = file.Split('/')[0];
        foreach (var folder in Directory.GetDirectories(shipped).Select(f => Path.GetFileName(f)))
            if (folder != own)
                Directory.CreateSymbolicLink(Path.Combine(Folder, folder), Path.Combine(shipped, folder));
        foreach (var path in Directory.GetFiles(Path.Combine(shipped, own), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(Folder, Path.GetRelativePath(shipped, path));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(path, copy);
        }
        var spoilt = Path.Combine(Folder, file);
        File.WriteAllText(spoilt, File.ReadAllText(spoilt).Replace(good, bad));
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose() => Directory.Delete(Folder, true);
}
