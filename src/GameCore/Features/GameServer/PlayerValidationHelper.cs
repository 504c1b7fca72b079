using System.Globalization;
using System.Text;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>What a name must be like, and names for players who chose none.</summary>
public static class PlayerValidationHelper
{
    public const string DefaultNickname = "CLANS_DEFAULT_NICK";
    public const string ErrorShortNickname = "CLANS_ERROR_SHORT_NICKNAME";
    public const int NicknameMinLength = 3;
    public const int NicknameMaxLength = 15;

    /// <summary>Of accents and the like on one letter; more would cover the lines above and below.</summary>
    const int MostMarks = 2;

    /// <summary>Letters by their kind, but nothing is seen of them.</summary>
    const string BlankLetters = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>So many letters before the end a field begins to count.</summary>
    public const int NicknameMaxLengthAlert = 2;

    public static string DefaultNick => VNGC.Localization.Get(DefaultNickname);

    /// <summary>
    /// A name of a player or a clan without what cannot be seen, so that two names that look alike are alike. Nothing is
    /// left of one without a visible letter. Any thread may call.
    /// </summary>
    public static string Plain(string name)
    {
        var plain = new StringBuilder();
        // a mark needs a letter to stand on
        var marks = MostMarks;
        foreach (var letter in name.EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(letter);
            if (
                kind is UnicodeCategory.Format or UnicodeCategory.Control
                || letter.IsBmp && BlankLetters.Contains((char)letter.Value)
            )
                continue;
            var isMark = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
            marks = isMark ? marks + 1 : 0;
            if (marks <= MostMarks)
                plain.Append(letter);
        }
        return plain.ToString().Trim();
    }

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
