using System.CommandLine;
using System.CommandLine.Parsing;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Commands;

/// <summary>Opens the window and runs the game in it.</summary>
static class Play
{
    public static Command Command()
    {
        var verbose = new Option<bool>("--verbose") { Description = "Prints the whole log" };
        var fail = new Option<StartUpStep?>("--fail")
        {
            Description = $"Lets a step of the start fail once: {string.Join(", ", Enum.GetNames<StartUpStep>())}",
            HelpName = "STEP",
            CustomParser = ReadStep,
        };
        var link = new Option<string?>("--link")
        {
            Description = "Starts as if this link had been opened, such as \"code=CURTAINUP\"",
            HelpName = "LINK",
        };
        var profile = CommandLine.Profile();
        var command = new Command("play", "The game; each profile has a saved game of its own")
        {
            verbose,
            fail,
            link,
            profile,
        };
        command.SetAction(line =>
            Run(
                () => Start(line.GetValue(verbose), line.GetValue(fail), line.GetValue(link)),
                profile: line.GetValue(profile)
            )
        );
        return command;
    }

    public static Command GalleryCommand()
    {
        var command = new Command("gallery", "Every control in a window");
        command.SetAction(_ => Run(() => Templates.Build("ui/gallery/Gallery")));
        return command;
    }

    /// <summary>Not when the line only asks for help.</summary>
    public static bool OpensWindow(ParseResult line) =>
        line.CommandResult.Command is { Name: "play" or "gallery" } word && line.Action == word.Action;

    /// <param name="folder">Of the player's files, in place of the usual one.</param>
    /// <param name="drawn">Called after each picture.</param>
    public static int Run(Action start, string? folder = null, Action? drawn = null, string? profile = null)
    {
        folder ??= UserFolder.Of(profile);
        var files = UserFolder.Open(folder);
        using var compiling = files.OnDisk && StartProfile.IsOfUse ? new StartProfile(files.Root) : null;
        using var window = new Window("Vendral");
        window.Drawn += drawn;
        var setup = new Setup { Profile = profile, Seed = Environment.TickCount };
        var sources = ContentSources();
        if (sources != null)
            setup = setup with { Content = sources };
        try
        {
            window.Run(
                () =>
                {
                    // the player may have mended what could not be read; else a copy in memory has what he did since
                    if (files.Unreadable != null)
                        files = UserFolder.Open(folder);
                    return setup with { Files = files };
                },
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

    static void Start(bool isVerbose, StartUpStep? failing, string? link)
    {
        DesktopAdapter.LaunchLink = link;
        if (isVerbose)
            Log.Printed = LogLevel.Info;
        if (failing is { } step)
            AppController.FailOnce(step);
        Templates.Build("ui/App", Scenes.Persistent);
    }

    static StartUpStep? ReadStep(ArgumentResult given)
    {
        var (name, steps) = (given.Tokens[0].Value, Enum.GetNames<StartUpStep>());
        if (steps.Contains(name, StringComparer.OrdinalIgnoreCase))
            return Enum.Parse<StartUpStep>(name, ignoreCase: true);
        given.AddError($"There is no step '{name}', only {string.Join(", ", steps)}.");
        return null;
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
