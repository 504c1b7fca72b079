using System.Text.Json.Nodes;
using Vendral.Server.Clans;

namespace Vendral.Server;

/// <summary>What the servers inside the program need to know.</summary>
/// <param name="Secret">The secret that a server shares with the game, by the server's name. Asked by whoever sends a request.</param>
/// <param name="File">Where they keep what they know; null keeps it in memory.</param>
/// <param name="ReadLeagues">Asked on another thread, when they are first needed.</param>
public sealed record ServerSetup(Func<string, string> Secret, string? File, Func<IReadOnlyList<League>> ReadLeagues)
{
    bool? hasEnergy;

    /// <summary>Where each league of the arena ends, and what battles in it give and take.</summary>
    public IReadOnlyList<League> Leagues => field ??= ReadLeagues();

    /// <summary>Battles of the arena cost energy, and rivals attack while a player is away.</summary>
    public bool HasEnergy => hasEnergy ??= ReadHasEnergy();

    /// <summary>Asked as <see cref="ReadLeagues"/> is.</summary>
    public Func<bool> ReadHasEnergy { get; init; } = () => false;

    public ClanRules Clans => field ??= ReadClans();

    /// <summary>Asked as <see cref="ReadLeagues"/> is.</summary>
    public Func<ClanRules> ReadClans { get; init; } =
        () => throw new InvalidOperationException("The clans have no rules.");

    /// <summary>
    /// In which the house troupe speaks and other games are named. Asked by whoever sends a request to their servers.
    /// </summary>
    public Func<string> Language { get; init; } = () => "en";

    /// <summary>Asked by whoever sends a request to the referral server.</summary>
    public Func<string> CheckWord { get; init; } = () => "";

    /// <summary>Leaves of a name what can be seen; what is left counts. Asked on another thread.</summary>
    public Func<string, string> PlainName { get; init; } = name => name;
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>What they answer where a real server would have its own settings.</summary>
    public JsonObject StandIns { get; init; } = [];

    /// <summary>What the backend offers in place of the game's own files, by name. Asked at each version check.</summary>
    public Func<IReadOnlyDictionary<string, byte[]>> ReadRemoteFiles { get; init; } =
        () => new Dictionary<string, byte[]>();

    /// <summary>The files of a bundle that the game downloads, by its name; none for an unknown one.</summary>
    public Func<string, IReadOnlyDictionary<string, byte[]>> ReadBundle { get; init; } =
        _ => new Dictionary<string, byte[]>();

    /// <summary>The pictures of the other games: where each lies, by its name.</summary>
    public IReadOnlyDictionary<string, string> GameIcons { get; init; } = new Dictionary<string, string>();

    /// <summary>The file is only read, and what changes stays in memory.</summary>
    public bool IsReadOnly { get; init; }

    /// <summary>Hears of a command that broke down, on the thread that sent it.</summary>
    public required Action<Exception> Failed { get; init; }
}
