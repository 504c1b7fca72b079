namespace Vendral.Desktop;

/// <summary>Where the player's files are.</summary>
static class UserFolder
{
    /// <summary>In the place that the system has for programs' data of one user; each profile has its own.</summary>
    public static string Of(string? profile) =>
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            profile == null ? "Vendral" : $"Vendral-{profile}"
        );

    /// <summary>Makes the folder at the first start. Where the game may not write, it gets a copy in memory.</summary>
    public static FileStore Open(string folder)
    {
        var files = new FileStore(folder);
        files.MakePrivate();
        try
        {
            // empty, for a full disk is no reason to do without the save: the game itself waits for room
            files.Write("writable", [], unfinished: "writable.new");
            files.Delete("writable");
            return files;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn(nameof(UserFolder), $"Nothing will be kept in {folder}: {e.Message}");
            return FileStore.InMemoryOver(folder);
        }
    }
}
