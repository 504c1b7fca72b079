using System.CommandLine;
using Vendral.Desktop.Commands;

namespace Vendral.Desktop;

/// <summary>What the program does when it is started with a word; without one it plays.</summary>
static class Program
{
    const int Failed = 1;
    const int Misused = 2;

    static RootCommand Words() =>
        new("Vendral, a toy theatre of tin figures. Without a word it plays.")
        {
            Play.Command(),
            Play.GalleryCommand(),
            FightBattle.Command(),
            Shots.Command(),
            FigureSheet.Command(),
            CheckContent.Command(),
            TellKinds.Command(),
        };

    static int Main(string[] args)
    {
        ParentConsole.Attach();
        return Run(args, Console.Out, Console.Error);
    }

    /// <summary>Answers the program's exit code. What is wrong with the command line is told in one line.</summary>
    public static int Run(string[] args, TextWriter help, TextWriter errors)
    {
        var words = Words();
        var line = words.Parse(WithWord(args, words), new() { ResponseFileTokenReplacer = null });
        if (line.Errors is [.., var wrong])
            return Tell(wrong.Message, Misused);
        try
        {
            return line.Invoke(new() { Output = help, EnableDefaultExceptionHandler = false });
        }
        catch (WrongValueException e)
        {
            return Tell(e.Message, Misused);
        }
        catch (NoWindowException e)
        {
            return Tell($"{e.Message}\nPictures need no display: try \"shots\".", Failed);
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or ContentException or TimeoutException)
        {
            return Tell(e.Message, Failed);
        }

        int Tell(string message, int code)
        {
            errors.WriteLine(code == Misused ? message.ReplaceLineEndings(" ").Replace("\t", "") : message);
            return code;
        }
    }

    static string[] WithWord(string[] args, RootCommand words) =>
        args switch
        {
            [] => ["play"],
            ["help", .. var word] => [.. word, "--help"],
            [['-', ..] option, ..] when !words.Options.Any(o => o.Name == option || o.Aliases.Contains(option)) =>
            [
                "play",
                .. args,
            ],
            _ => args,
        };
}
