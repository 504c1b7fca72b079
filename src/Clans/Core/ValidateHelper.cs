using System.Globalization;
using Vendral.GameCore;

namespace Vendral.Clans.Core;

/// <summary>How names, places and dates of the clans are checked and written.</summary>
public static class ValidateHelper
{
    public const int ClanNameMinLength = 3;
    public const int ClanNameMaxLength = 25;
    public const int ClanDescMaxLength = 255;

    /// <summary>The key of a text; null for a good name.</summary>
    public static string? GetClanNameValidationError(string? clanName) =>
        clanName?.Length switch
        {
            null or < ClanNameMinLength => "CLANS_ERROR_SHORT_CLANNAME",
            > ClanNameMaxLength => "CLANS_ERROR_LONG_CLANNAME",
            _ => null,
        };

    public static string ToMessageDate(DateTime date) =>
        date.ToString(VNGC.Localization.Get("CLANS_MESSAGE_DATE"), CultureInfo.InvariantCulture);

    /// <summary>Less than 1 is a place that is not known.</summary>
    public static string PlaceToString(long place) => AmountUtils.ToPlaceString(PlaceToSlimString(place));

    public static string PlaceToSlimString(long place) => place < 1 ? "?" : $"{place}";

    public static string ValidateCountry(string? country) => string.IsNullOrEmpty(country) ? "unk" : country;

    public static string FormatClanTag(string tag) => tag is "" or ['#', ..] ? tag : $"#{tag}";
}
