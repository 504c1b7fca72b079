/*
 * Builds the check command, which sets up a game with the given profile, lets several classes add
 * their checks, prints what Check.Run finds and ends with exit code 1 if there is any fault.
 */
using System.CommandLine;
using Vendral.Game.Checks;

namespace Vendral.Desktop.Commands;

/// <summary>Reads all content and tells every fault in it.</summary>
static class CheckContent
{
    public static Command Command()
    {
        var profile = CommandLine.Profile();
        var command = new Command("check", "All faults in the content, by file and line") { profile };
        command.SetAction(line => Run(line.GetValue(profile)));
        return command;
    }

    static int Run(string? profile)
    {
        var faults = Faults(profile);
        foreach (var fault in faults)
            Console.WriteLine(fault);
        Console.WriteLine(
            faults.Count switch
            {
                0 => "No faults.",
                1 => "1 fault.",
                var count => $"{count} faults.",
            }
        );
        return faults.Count == 0 ? 0 : 1;
    }

    public static IReadOnlyList<Fault> Faults(string? profile = null)
    {
        // Check.Run takes no arguments, so the game and the checks have to be there before it; the
        // game is disposed once the faults are collected.
        using var game = new Context(new() { Profile = profile });
        Modules.Add();
        Styles.AddCheck();
        ArtCheck.Add();
        SoundCheck.Add();
        LookCheck.Add();
        GameChecks.Add();
        return Check.Run();
    }
}
