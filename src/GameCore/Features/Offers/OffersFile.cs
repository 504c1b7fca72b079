using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Offers;

/// <summary>All offers that there are, and the store's products that sell them, in the order of the file.</summary>
public sealed record OffersFile(IReadOnlyList<Offer> Offers, IReadOnlyList<OfferShopItem> ShopItems)
{
    /// <summary>A server may send the text, so an entry that cannot be read costs only itself.</summary>
    public static OffersFile Read(
        string text,
        IOfferFactory offerFactory,
        IOfferShopItemFactory? shopItemFactory,
        Action<string> report
    )
    {
        var root = string.IsNullOrWhiteSpace(text) ? null : Try("the file", () => Json.Parse(text));
        return new(
            Entries("offers", offerFactory.Create),
            Entries("iaps", data => shopItemFactory == null ? new(Json.Parse(data)) : shopItemFactory.Create(data))
        );

        List<T> Entries<T>(string key, Func<string, T?> create)
            where T : class =>
            [
                .. root.Elements(key)
                    .Select(entry => Try($"\"{entry.Text("id")}\" of \"{key}\"", () => create(entry.ToJsonString())))
                    .OfType<T>(),
            ];

        T? Try<T>(string what, Func<T?> read)
            where T : class
        {
            try
            {
                return read();
            }
            catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
            {
                report($"{what} cannot be read: {e.Message}");
                return null;
            }
        }
    }
}
