using Vendral.Game.Checks;

namespace Vendral.Desktop.Commands;

/// <summary>Reads all content and tells every fault in it.</summary>
static class CheckContent
{
    public static int Run(string[] args)
    {
        var faults = Faults();
        foreach (var fault in faults)
            Console.WriteLine(fault);
        Console.WriteLine(faults.Count == 0 ? "No faults." : $"{faults.Count} faults.");
        return faults.Count == 0 ? 0 : 1;
    }

    public static IReadOnlyList<Fault> Faults(string? profile = null)
    {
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
