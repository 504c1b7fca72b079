namespace Vendral.Engine;

/// <summary>The computer's own fonts, for letters that the game's lack: players write their names in every script.</summary>
sealed class SystemFonts : IDisposable
{
    static readonly string[] endings = [".ttf", ".otf", ".ttc"];

    /// <summary>Words in the names of files whose letters look least like the game's.</summary>
    static readonly string[] unlike = ["Serif", "Mono", "Italic", "Oblique", "Condensed"];

    readonly Lazy<List<Fonts.Face>> faces = new(() => [.. Files().Select(file => new Fonts.Face(file))]);
    readonly Dictionary<int, Fonts.Face?> found = [];

    /// <summary>The font that draws the character best, or null where none does.</summary>
    public Fonts.Face? With(int character) =>
        found.TryGetValue(character, out var face)
            ? face
            : found[character] = faces.Value.Find(candidate => candidate.Draws(character));

    public void Dispose()
    {
        if (faces.IsValueCreated)
            faces.Value.ForEach(face => face.Dispose());
    }

    static IEnumerable<string> Files()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            Path.Combine(home, ".local/share/fonts"),
            "/usr/local/share/fonts",
            "/usr/share/fonts",
            "/System/Library/Fonts",
            "/Library/Fonts",
        ];
        // links may lead in a circle
        var all = new EnumerationOptions
        {
            RecurseSubdirectories = true,
            MaxRecursionDepth = 5,
            IgnoreInaccessible = true,
        };
        return folders
            .Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*", all))
            .Where(file => endings.Contains(Path.GetExtension(file).ToLowerInvariant()))
            .OrderBy(file => unlike.Count(Path.GetFileName(file).Contains))
            .ThenByDescending(file => Path.GetFileName(file).Contains("Bold", StringComparison.Ordinal))
            .ThenBy(Path.GetFileName, StringComparer.Ordinal);
    }
}
