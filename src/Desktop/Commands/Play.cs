using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Commands;

/// <summary>Opens the window and runs the game in it.</summary>
static class Play
{
    /// <summary>With "--fail STEP" a step of the start fails once; "--verbose" prints the whole log.</summary>
    public static int Run(string[] args)
    {
        var isVerbose = args.Contains("--verbose");
        args = [.. args.Where(word => word != "--verbose")];
        var step = Enum.GetValues<StartUpStep>().Cast<StartUpStep?>().FirstOrDefault(s => IsNamed(s, args));
        if (args.Length > 0 && step == null)
        {
            Console.WriteLine(
                $"play [--verbose] [--fail STEP], with a step of: {string.Join(", ", Enum.GetNames<StartUpStep>())}"
            );
            return 2;
        }
        return Run(() =>
        {
            if (isVerbose)
                Log.Printed = LogLevel.Info;
            if (step != null)
                AppController.FailOnce(step.Value);
            Templates.Build("ui/App", Scenes.Persistent);
        });

        static bool IsNamed(StartUpStep? step, string[] args) =>
            args is ["--fail", var name] && name.Equals($"{step}", StringComparison.OrdinalIgnoreCase);
    }

    public static int RunGallery(string[] args) => Run(() => Templates.Build("ui/gallery/Gallery"));

    /// <param name="folder">Of the player's files, in place of the usual one.</param>
    /// <param name="drawn">Called after each picture.</param>
    public static int Run(Action start, string? folder = null, Action? drawn = null)
    {
        var user = new UserFolder(folder ?? UserFolder.Usual);
        using var profile = user.Path == null ? null : new StartProfile(user.Path);
        using var window = new Window("Vendral");
        window.Drawn += drawn;
        if (user.Trouble != null)
            window.Tell($"{user.Trouble}\nYou can play, but nothing will be kept after you leave.");
        var setup = new Setup { User = user.Path, Seed = Environment.TickCount };
        var sources = ContentSources();
        try
        {
            window.Run(
                sources == null ? setup : setup with { Content = sources },
                () =>
                {
                    if (sources != null)
                        new Node("watch", Scenes.Persistent).Add<ContentWatch>();
                    Modules.Add();
                    Servers.Open();
                    start();
                    ShowIcon().Forget();
                }
            );
            return 0;
        }
        catch (ContentException e)
        {
            window.Tell($"The game cannot start, because one of its files is damaged:\n{e.Message}");
            return 1;
        }
    }

    /// <summary>A debug build reads the content where it is written, not the copy beside the program.</summary>
    static string? ContentSources()
    {
#if DEBUG
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (File.Exists(Path.Combine(folder, "Vendral.slnx")))
                return Path.Combine(folder, "content");
#endif
        return null;
    }

    static async Task ShowIcon()
    {
        var guard = Sprite.Parse("views/looks/guard");
        await guard.Prepare();
        Device.Icon(guard);
    }
}
