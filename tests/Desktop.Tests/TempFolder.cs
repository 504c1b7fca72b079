namespace Vendral.Desktop.Tests;

/// <summary>A folder on disk for one test. It stands for its path.</summary>
sealed class TempFolder : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("vendral");

    public static implicit operator string(TempFolder folder) => folder.folder.FullName;

    /// <summary>
    /// Keeps the game from writing a file, which missing rights would not do with an administrator: it puts one folder out
    /// of its way, but not a second one.
    /// </summary>
    public void Block(string file)
    {
        folder.CreateSubdirectory(file);
        folder.CreateSubdirectory(file + FileStore.Aside);
    }

    public void Unblock(string file) => Directory.Delete(Path.Combine(this, file));

    /// <summary>Removes it under the running game, which may be baking pictures into it.</summary>
    public void Remove()
    {
        while (Directory.Exists(this))
            Dispose();
    }

    public void Dispose()
    {
        try
        {
            folder.Delete(recursive: true);
        }
        catch (IOException)
        {
            // a picture was still being baked into it; the system clears its temporary files by itself
        }
    }
}
