using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>What the store tells, in the form in which the service takes it. Empty members are left out.</summary>
static class Ecommerce
{
    const decimal Millionths = 1_000_000;

    public static object? Screen(CommerceScreenView? screen) =>
        screen == null
            ? null
            : new
            {
                name = Text(screen.Name),
                path = List(screen.Path),
                payload = Payload(screen.Payload),
            };

    public static object Product(CommerceProduct product) =>
        new
        {
            sku = product.InAppName,
            actualPrice = Price(product.ActualPrice),
            name = Text(product.Name),
            originalPrice = Price(product.OriginalPrice),
            path = List(product.Path),
            promoCodes = List(product.PromoCodes),
            payload = Payload(product.Payload),
        };

    public static object? Referrer(CommerceReferrer? referrer) =>
        referrer == null
            ? null
            : new
            {
                identifier = Text(referrer.Identifier),
                type = Text(referrer.Type),
                screen = Screen(referrer.ScreenView),
            };

    /// <summary>Known by its product, so two orders of the same product have the same identifier.</summary>
    public static object Order(CommerceOrder order) =>
        new
        {
            identifier = order.Product.InAppName,
            items = new[]
            {
                new
                {
                    product = Product(order.Product),
                    revenue = Price(order.Product.ActualPrice),
                    quantity = 1,
                    referrer = Referrer(order.Referrer),
                },
            },
            payload = Payload(order.Payload),
        };

    static object? Price(CommercePrice? price) =>
        price == null ? null : new { amount = (long)(price.Price * Millionths), unit = price.Unit };

    static string? Text(string? text) => string.IsNullOrEmpty(text) ? null : text;

    static IReadOnlyList<string>? List(IReadOnlyList<string> steps) => steps.Count > 0 ? steps : null;

    static Dictionary<string, string>? Payload(IReadOnlyDictionary<string, string?>? payload) =>
        payload?.Where(p => p.Value != null).ToDictionary(p => p.Key, p => p.Value!);
}
