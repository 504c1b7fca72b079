namespace Vendral.Desktop;

/// <summary>Where the player's files are.</summary>
sealed class UserFolder
{
    /// <summary>Makes the folder at the first start and tries to write there.</summary>
    public UserFolder(string folder)
    {
        try
        {
            var files = new FileStore(folder);
            // empty, for a full disk is no reason to do without the save: the game itself waits for room
            files.Write("writable", []);
            files.Delete("writable");
            Path = folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Trouble = $"The game cannot write its files to {folder}: {e.Message}";
        }
    }

    /// <summary>In the place that the system has for programs' data of one user; each profile has its own.</summary>
    public static string Of(string? profile) =>
        System.IO.Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            profile == null ? "Vendral" : $"Vendral-{profile}"
        );

    /// <summary>Null where the game may not write: then everything stays in memory.</summary>
    public string? Path { get; }

    /// <summary>Why that is so, for the player.</summary>
    public string? Trouble { get; }
}
