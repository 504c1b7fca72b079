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
        var root = string.IsNullOrWhiteSpace(text) ? null : Entries.Read("the file", () => Json.Parse(text), report);
        return new(
            Each("offers", offerFactory.Create),
            Each("iaps", data => shopItemFactory == null ? new(Json.Parse(data)) : shopItemFactory.Create(data))
        );

        List<T> Each<T>(string key, Func<string, T?> create)
            where T : class =>
            [
                .. root.Elements(key)
                    .Select(entry =>
                        Entries.Read($"\"{entry.Text("id")}\" of \"{key}\"", () => create(entry.ToJsonString()), report)
                    )
                    .OfType<T>(),
            ];
    }
}
