/*
 * Puts a new number into a price text the store has already formatted, and turns shop items into
 * the products and orders that statistics take. Both price methods rely on ReplaceNumber to cut
 * the number out and put the rest back. The one with a multiplier also reads the old number, whose
 * separators depend on the culture, and writes the result in a form chosen by culture and currency
 * sign.
 */
using System.Globalization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.Store;

/// <summary>Other sums in the shape of the store's price: only the number changes, the signs around it stay.</summary>
public static class PurchaseShopItemExtensions
{
    /// <summary>
    /// The old number is ignored, and the new one has a decimal point in any language: "$4.99" with
    /// 4.5 becomes "$4.5".
    /// </summary>
    public static string ReplaceLocalizedPrice(this PurchaseTRZAItem? item, double value) =>
        ReplaceNumber(item, _ => value.ToString(CultureInfo.InvariantCulture));

    /// <param name="culture">Such as "ru-RU"; without one that of the computer.</param>
    public static string ReplaceLocalizedPriceWithMultiplier(
        this PurchaseTRZAItem? item,
        float multiplier,
        string? culture = null
    )
    {
        // stage money is written in the way of the player's language, whatever his country
        culture = item is { LocalizedCurrency: BoxOffice.Currency }
            ? ""
            : culture ?? $"{Device.Language}-{Device.Region}";
        var price = item?.LocalizedPrice ?? "";
        // With an empty culture the price itself decides: a comma anywhere in it makes the comma
        // the decimal sign.
        var hasComma = culture.Length > 0 ? HasDecimalComma(culture) : price.Contains(',');
        var numbers = new NumberFormatInfo { NumberDecimalSeparator = hasComma ? "," : "." };
        return ReplaceNumber(item, number => Write(Read(number) * multiplier));

        double Read(string number)
        {
            // Commas become points and only the last point stays, so "1.234,56" is read as
            // 1234.56. In Japanese a comma only groups digits, so it becomes a blank and goes with
            // the other blanks: "1,200" is read as 1200.
            var pointed = RemoveExtraDelimiters(number.Replace(',', culture == "ja-JP" ? ' ' : '.'));
            var plain = string.Concat(pointed.Where(c => !char.IsWhiteSpace(c)));
            return double.TryParse(plain, NumberStyles.Any, CultureInfo.InvariantCulture, out var value) ? value : 0;
        }

        string Write(double value)
        {
            // Keeps the grouping but drops empty decimals: 2400 is written "2,400".
            if (culture == "ja-JP")
                return value.ToString("N2", numbers).Replace(".00", "");
            // Rounded to a whole number with fixed decimals: "149,00" doubled becomes "298,00".
            if (culture == "ru-RU" || price.Contains('€'))
                return $"{value.ToString("0", numbers)},00";
            // Read took the group mark of "15.000" for a decimal point and got 15, so three
            // decimals bring the thousands back.
            if (culture == "es-CL" || price.Contains("IDR"))
                return value.ToString("0.000", numbers);
            // "R$" contains a dollar sign too, so it is ruled out first and gets real decimals
            // below. For the others 4.99 doubled is 9.98 and is written "10.00".
            if (!price.Contains("R$") && (price.Contains('$') || price.Contains('¥')))
                return $"{value.ToString("0", numbers)}.00";
            return value.ToString("F2", numbers);
        }
    }

    /// <summary>Of all points and commas only the last stays.</summary>
    public static string RemoveExtraDelimiters(string input)
    {
        // Without a point or comma this is -1, which matches no index, and the text stays as it
        // is.
        var last = input.LastIndexOfAny(['.', ',']);
        return string.Concat(input.Where((c, index) => index == last || c is not ('.' or ',')));
    }

    /// <summary>
    /// A dollar value beyond the range of decimal is held at its limit, where a cast would throw.
    /// </summary>
    public static CommerceProduct ToCommerceProduct(this TRZAShopItem shopItem) =>
        new(shopItem.IapName)
        {
            Name = shopItem.Name,
            ActualPrice = new(decimal.CreateSaturating(shopItem.DollarEquivalent), CommercePrice.DollarUnit),
        };

    public static CommerceOrder ToCommerceOrder(this TRZAShopItem shopItem) => new(shopItem.ToCommerceProduct());

    /// <summary>The program runs without the system's tables of cultures.</summary>
    static bool HasDecimalComma(string culture) =>
        culture.Split('-')[0] is "ru" or "uk" or "de" or "fr" or "es" or "pt" or "it" or "pl" or "tr" or "id" or "nl";

    static string ReplaceNumber(PurchaseTRZAItem? item, Func<string, string> replace)
    {
        var price = item?.LocalizedPrice ?? "";
        var digits = Enumerable.Range(0, price.Length).Where(index => char.IsNumber(price[index])).ToList();
        if (digits.Count == 0)
            return price;
        // The number runs from the first digit to the last, with all that stands between: in "1
        // 299,00 ₽" it is "1 299,00", and " ₽" is kept.
        var (from, to) = (digits[0], digits[^1] + 1);
        return price[..from] + replace(price[from..to]) + price[to..];
    }
}
