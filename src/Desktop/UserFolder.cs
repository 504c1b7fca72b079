namespace Vendral.Desktop;

/// <summary>Where the player's files are: the place that the system has for programs' data of one user.</summary>
static class UserFolder
{
    /// <summary>
    /// Makes the folder at the first start and tries to write there. Null and a message for the player where that
    /// fails: then everything stays in memory.
    /// </summary>
    public static string? Open(out string? trouble)
    {
        trouble = null;
        var folder = Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "Vendral"
        );
        try
        {
            new FileStore(folder).Write("writable", new byte[64 * 1024]);
            File.Delete(Path.Combine(folder, "writable"));
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            trouble = $"The game cannot write its files to {folder}: {e.Message}";
            return null;
        }
    }
}
