namespace Vendral.GameCore.Features.GameServer;

/// <summary>Names for players who chose none.</summary>
public static class PlayerValidationHelper
{
    public static string DefaultNick => VNGC.Localization.Get("CLANS_DEFAULT_NICK");

    public static string PlayerIdToTempNick(string playerId) => $"{DefaultNick}#{playerId}";

    /// <summary>His own name, else one made of his id, else the default.</summary>
    public static string ValidatedNickname(string? nick, string? playerId) =>
        !string.IsNullOrEmpty(nick) ? nick
        : !string.IsNullOrEmpty(playerId) ? PlayerIdToTempNick(playerId)
        : DefaultNick;
}
