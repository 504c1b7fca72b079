namespace Vendral.GameCore.Core;

/// <summary>Ways out of the program: pages, letters and what players hand on.</summary>
public static class NativeUtils
{
    public const string DefaultRegion = "RU";

    /// <summary>Two capital letters; the default where the computer knows none.</summary>
    public static string GetLocaleRegion() => Device.Region.Length > 0 ? Device.Region : DefaultRegion;

    /// <summary>Opens a web page or a letter. Addresses come from servers and players, so nothing else opens.</summary>
    public static bool OpenUrl(string? link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var address) && Device.Open(address);

    /// <summary>Copies a text with its link, for the player to paste where he likes.</summary>
    public static void ShareUrl(string? url, string textShare) => Input.Clipboard = $"{textShare} {url}".TrimEnd();
}

public static class EmailUtils
{
    /// <summary>What support needs to know, with room for the player's own words below.</summary>
    public static string GenerateSupportEmailMessage(string playerId, string configVersion) =>
        $"""
            PlayerID: {playerId}
            GameVersion: {Device.Version}({Device.Build})
            OS: {Device.Os}
            Device: {Device.Model}
            Config version: {configVersion}



            """;

    public static bool SendMailByUrl(string playerId, string configVersion, string mail, string subject)
    {
        var body = GenerateSupportEmailMessage(playerId, configVersion);
        return NativeUtils.OpenUrl(
            $"mailto:{mail}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}"
        );
    }
}
