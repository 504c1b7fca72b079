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

    static int Main(string[] args) => Run(args);

    /// <summary>Answers the program's exit code. What is wrong with the command line is told in one line.</summary>
    /// <param name="help">In place of the console, as <paramref name="errors"/> is.</param>
    public static int Run(string[] args, TextWriter? help = null, TextWriter? errors = null)
    {
        var words = Words();
        var line = words.Parse(WithWord(args, words), new() { ResponseFileTokenReplacer = null });
        var opensWindow = line.Errors.Count == 0 && Play.OpensWindow(line);
        if (!opensWindow || args.Contains("--verbose"))
            ParentConsole.Attach();
        if (line.Errors is [.., var wrong])
            return Tell(wrong.Message, Misused);
        try
        {
            return line.Invoke(new() { Output = help ?? Console.Out, EnableDefaultExceptionHandler = false });
        }
        catch (WrongValueException e)
        {
            return Tell(e.Message, Misused);
        }
        catch (NoWindowException e)
        {
            return Tell($"{e.Message}\nPictures need no display: try \"shots\".", Failed);
        }
        catch (Exception e) when (Reason(e) is { } reason)
        {
            return Tell(reason, Failed);
        }
        catch (Exception e) when (opensWindow && OperatingSystem.IsWindows())
        {
            // elsewhere the system tells it in the console
            return Tell($"{e}", Failed);
        }

        int Tell(string message, int code)
        {
            (errors ?? Console.Error).WriteLine(
                code == Misused ? message.ReplaceLineEndings(" ").Replace("\t", "") : message
            );
            if (opensWindow)
                MessageWindow.Show(message);
            return code;
        }
    }

    /// <summary>What whoever started the program can do something about; null for a fault of its own.</summary>
    static string? Reason(Exception e) =>
        e switch
        {
            AggregateException several => Reason(several.InnerExceptions[0]),
            IOException or UnauthorizedAccessException or ContentException or TimeoutException => e.Message,
            _ when e.GetBaseException() is DllNotFoundException =>
                "Parts of the game are missing beside the program. Unpack the whole folder first.",
            _ => null,
        };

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
