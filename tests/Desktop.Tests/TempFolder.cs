namespace Vendral.Desktop.Tests;

/// <summary>A folder on disk for one test. It stands for its path.</summary>
sealed class TempFolder : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("vendral");

    public static implicit operator string(TempFolder folder) => folder.folder.FullName;

    /// <summary>The disk is full for all that grows in this file.</summary>
    public void Block(string file) => File.CreateSymbolicLink(Path.Combine(this, file), "/dev/full");

    public void Unblock(string file) => File.Delete(Path.Combine(this, file));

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
