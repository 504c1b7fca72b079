namespace Vendral.GameCore.Core;

/// <summary>
/// Changes that a server may have made although its answer never came: the last of each kind, for as long as a player who
/// says the same again means the same. After another change he does not: a clan of the same name may be founded twice.
/// </summary>
sealed class LostCommands
{
    const double LongestDoubt = 120;

    readonly Dictionary<string, (string Words, string RandKey, double Time)> last = [];

    public static LostCommands Current => Context.Current.Part<LostCommands>();

    /// <summary>The random key for a command: that of the lost one, where it says the same, or a new one.</summary>
    public string Take(ServerCommand command, string words) =>
        last.Remove(KindOf(command), out var lost) && lost.Words == words && Loop.SinceBoot - lost.Time < LongestDoubt
            ? lost.RandKey
            : Security.GetRandKey();

    public void Add(ServerCommand command, string words)
    {
        // a file may have changed by then, though it goes under the same name
        if (command.Files.Count == 0 && command.Fields.Text("rand_key") is { Length: > 0 } randKey)
            last[KindOf(command)] = (words, randKey, Loop.SinceBoot);
    }

    /// <summary>Whoever says the same from now on means another change.</summary>
    /// <param name="server">The one that has answered a change; empty for all.</param>
    public void Forget(string server = "")
    {
        foreach (var kind in last.Keys.Where(kind => kind.StartsWith(server, StringComparison.Ordinal)).ToList())
            last.Remove(kind);
    }

    static string KindOf(ServerCommand command) => $"{command.Server}/{command.Path}";
}
