using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>The flags of all countries by code. One that stands for any country comes first, then one for none.</summary>
public sealed class CountriesContainer
{
    const string Flags = "art/flags";

    public const string AnyCountry = "any";
    public const string DefaultCountry = "unk";

    readonly string[] countries;

    public CountriesContainer() =>
        countries = Sort(Assets.Load<Atlas>(Flags).Needed().Names.Order(StringComparer.Ordinal), []);

    /// <summary>The flag of a code, or that of no country.</summary>
    public AddressableSprite this[string? code] =>
        new($"{Flags}#{(GetCountryIndex(code) is >= 0 and var i ? countries[i] : DefaultCountry)}");

    /// <summary>-1 for a country without a flag.</summary>
    public int GetCountryIndex(string? code) => Array.IndexOf(countries, FlagOf(code));

    /// <summary>
    /// The key of a country's name, null for one without a flag. Codes come from other players, so no other is taken for the
    /// key of a text.
    /// </summary>
    public string? NameKeyOf(string? code) => GetCountryIndex(code) is >= 0 and var i ? countries[i] : null;

    /// <summary>The name that the flag of a country would have.</summary>
    public static string? FlagOf(string? code) => code == "tw" ? "cn" : code?.ToLowerInvariant();

    public bool IsAnyCountryFlag(string? code) => code == AnyCountry;

    /// <param name="importantCountries">Come before the others, in this order.</param>
    public string[] GetCountriesSorted(bool needAnyCountry, params string[] importantCountries) =>
        Sort(countries.Where(c => needAnyCountry || c != AnyCountry), importantCountries);

    static string[] Sort(IEnumerable<string> codes, string[] first) =>
        [
            .. codes.OrderBy(c =>
                c == AnyCountry ? -2
                : c == DefaultCountry ? -1
                : Array.IndexOf(first, c) is >= 0 and var place ? place
                : int.MaxValue
            ),
        ];
}
