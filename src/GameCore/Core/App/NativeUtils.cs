using Vendral.GameCore.Features.Notifications;

namespace Vendral.GameCore.Core;

/// <summary>Ways out of the program: pages, letters and what players hand on.</summary>
public static class NativeUtils
{
    /// <summary>The one answer to where the player is: two capital letters, by his language where the computer knows no more.</summary>
    public static string GetLocaleRegion() =>
        Device.Region.Length > 0 ? Device.Region
        : Device.Language == "ru" ? "RU"
        : "US";

    public static bool MayOpen(string? link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var address) && Device.MayOpen(address);

    /// <summary>
    /// Opens a web page or a letter. Addresses come from servers and players, so nothing else opens. Where no program
    /// takes it, the player gets the address or the whole letter to paste.
    /// </summary>
    public static bool OpenUrl(string? link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var address) || !Device.MayOpen(address))
            return false;
        if (Device.Open(address))
            return true;
        var isLetter = address.Scheme == Uri.UriSchemeMailto;
        Input.Clipboard = isLetter ? TextOf(address) : address.AbsoluteUri;
        VNGC.Features.Notifications()
            ?.ShowNotification(
                NotificationType.Information,
                VNGC.Localization.Get(isLetter ? "NO_MAIL_PROGRAM" : "NO_BROWSER")
            );
        return false;
    }

    /// <summary>Without a store or an id there is no page, and so no button for it.</summary>
    public static bool HasStorePage(string? id) =>
        !string.IsNullOrEmpty(id) && MayOpen(ApplicationSettings.Current.StoreAddress);

    /// <summary>Opens the store's page of a maker.</summary>
    public static bool OpenStore(string? storeId) => OpenUrl(StorePage("dev", storeId));

    /// <summary>Opens the store's page of a program.</summary>
    public static bool OpenApplicationStore(string? appId) => OpenUrl(StorePage("details", appId));

    public static bool OpenRate(RateData rateData) => OpenApplicationStore(rateData.AppId);

    /// <summary>Copies a text with its link, for the player to paste where he likes.</summary>
    public static void ShareUrl(string? url, string textShare) => Input.Clipboard = $"{textShare} {url}".TrimEnd();

    /// <summary>To whom the letter goes, its subject and what it says.</summary>
    static string TextOf(Uri letter) =>
        string.Join(
            "\n\n",
            letter
                .Query.Split('?', '&')
                .Select(field => Uri.UnescapeDataString(field[(field.IndexOf('=') + 1)..]))
                .Where(text => text.Length > 0)
                .Prepend($"{letter.UserInfo}@{letter.Host}")
        );

    internal static string? StorePage(string page, string? id)
    {
        var store = ApplicationSettings.Current.StoreAddress.TrimEnd('/');
        return HasStorePage(id) ? $"{store}/store/apps/{page}?id={Uri.EscapeDataString(id ?? "")}" : null;
    }
}

/// <summary>The program that players are asked to rate, by its id in the store.</summary>
public readonly record struct RateData(string AppId);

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
