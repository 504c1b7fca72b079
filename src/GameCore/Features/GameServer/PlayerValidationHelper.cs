namespace Vendral.GameCore.Features.GameServer;

/// <summary>What a name must be like, and names for players who chose none.</summary>
public static class PlayerValidationHelper
{
    public const string DefaultNickname = "CLANS_DEFAULT_NICK";
    public const string ErrorShortNickname = "CLANS_ERROR_SHORT_NICKNAME";
    public const int NicknameMinLength = 3;
    public const int NicknameMaxLength = 15;

    /// <summary>So many letters before the end a field begins to count.</summary>
    public const int NicknameMaxLengthAlert = 2;

    public static string DefaultNick => VNGC.Localization.Get(DefaultNickname);

    /// <summary>The key of a text; null for a good name. That it is not too long is up to the field.</summary>
    public static string? GetPlayerNameValidationError(string? nickname) =>
        nickname is { Length: >= NicknameMinLength } ? null : ErrorShortNickname;

    public static string PlayerIdToTempNick(string playerId) => $"{DefaultNick}#{playerId}";

    /// <summary>His own name, else one made of his id, else the default.</summary>
    public static string ValidatedNickname(string? nick, string? playerId) =>
        !string.IsNullOrEmpty(nick) ? nick
        : !string.IsNullOrEmpty(playerId) ? PlayerIdToTempNick(playerId)
        : DefaultNick;
}
