namespace Vendral.Desktop.Tests;

/// <summary>A folder on disk for one test. It stands for its path.</summary>
sealed class TempFolder : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("vendral");

    public static implicit operator string(TempFolder folder) => folder.folder.FullName;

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
