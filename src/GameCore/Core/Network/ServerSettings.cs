using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>Where a server is, and the secret that signs what it and the game tell each other.</summary>
public sealed record ServerSettings(string Address, string Secret)
{
    const string File = "servers.json";
    const int SecretLength = 16;

    /// <summary>No name in the network ends so: who answers is inside the program.</summary>
    const string Inside = ".local";

    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <summary>It runs inside the program, and knows no better than the computer does.</summary>
    public bool IsInside => Uri.TryCreate(Address, UriKind.Absolute, out var uri) && uri.Host.EndsWith(Inside);

    /// <summary>
    /// It answers a command that comes again, under the same random key and signature, as it did the first time. Another
    /// server does if the player's folder says so.
    /// </summary>
    public bool RemembersKeys
    {
        get => field || IsInside;
        init;
    }

    /// <summary>
    /// What the player's folder says about a server. At first it is the one inside the program, with a secret of its
    /// own; who writes another address there plays with another server.
    /// </summary>
    public static ServerSettings Of(string name)
    {
        var all = Context.Current.Part<Known>().All;
        if (all[name] is not JsonObject server)
        {
            all[name] = server = new JsonObject
            {
                ["address"] = $"http://{name}{Inside}",
                ["secret"] = RandomNumberGenerator.GetHexString(SecretLength, lowercase: true),
            };
            Keep(all);
        }
        return new(server.Text("address"), server.Text("secret")) { RemembersKeys = server.Bool("remembers_keys") };
    }

    /// <summary>Six letters that a server puts under its answers besides its secret. Made as that is.</summary>
    public static string CheckWordOf(string name)
    {
        Of(name);
        var all = Context.Current.Part<Known>().All;
        var server = all[name].Needed();
        if (server.Text("check_word") == "")
        {
            server["check_word"] = RandomNumberGenerator.GetString("abcdefghijklmnopqrstuvwxyz", 6);
            Keep(all);
        }
        return server.Text("check_word");
    }

    static void Keep(JsonObject all)
    {
        try
        {
            Files.Write(File, all.ToJsonString(indented));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(ServerSettings), e.Message);
        }
    }

    /// <summary>The secret is for nobody's eyes, logs included.</summary>
    public override string ToString() => Address;

    /// <summary>Read once, so that game and server agree on a secret even where it cannot be written.</summary>
    sealed class Known
    {
        public readonly JsonObject All = Files.ReadJson(File);
    }
}
