using Vendral.Desktop.Commands;

namespace Vendral.Desktop;

/// <summary>What the program does when it is started with a word; without one it plays.</summary>
static class Program
{
    static readonly Command[] commands =
    [
        new(
            "play",
            "[--verbose] [--fail STEP]",
            "the game, also without a word; a step of its start can fail",
            Play.Run
        ),
        new("gallery", "", "every control in a window", Play.RunGallery),
        new("battle", "[--seed N]...", "a battle that fights itself, told line by line", FightBattle.Run),
        new("shots", "FOLDER [NAME] [WIDTHxHEIGHT]", "pictures of screens, without a window", Shots.Run),
        new("sheet", "[LOOKS] [POSES] [PIXELS] [FILE]", "figures in rows, poses in columns", FigureSheet.Run),
        new("check", "", "all faults in the content, by file and line", CheckContent.Run),
    ];

    static int Main(string[] args)
    {
        if (args is [] or ["--fail", ..])
            args = ["play", .. args];
        var word = args[0];
        if (Array.Find(commands, c => c.Word == word) is not { } command)
        {
            Console.WriteLine("Vendral, a toy theatre of tin figures. It understands:\n");
            foreach (var (name, arguments, does, _) in commands)
                Console.WriteLine($"  {name + " " + arguments, -40}{does}");
            return word is "help" or "--help" or "-h" ? 0 : 2;
        }
        try
        {
            return command.Run(args.Skip(1).ToArray());
        }
        catch (NoWindowException e)
        {
            Console.Error.WriteLine($"{e.Message}\nPictures need no display: try \"shots\".");
            return 1;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ContentException)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }
}

/// <summary>A word for the command line; it answers the program's exit code.</summary>
sealed record Command(string Word, string Arguments, string Does, Func<string[], int> Run);
