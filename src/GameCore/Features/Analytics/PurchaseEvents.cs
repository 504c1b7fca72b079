using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>A purchase with real money, as it is reported.</summary>
/// <param name="ProductId">The store's name of what was bought.</param>
/// <param name="IdInConfig">The game's own number of it.</param>
public sealed record PurchaseReport(string ProductId, int IdInConfig)
{
    public string Name { get; init; } = "";

    /// <summary>In dollars, before and after the store took its share.</summary>
    public double DollarEquivalent { get; init; }
    public double Amount { get; init; }

    /// <summary>What the player had of the hard currency.</summary>
    public string CurrentHardCurrency { get; init; } = "";
    public string TypeOfPurchaser { get; init; } = "";
    public bool IsSubscription { get; init; }

    /// <summary>By which way it was paid.</summary>
    public string Module { get; init; } = "";

    /// <summary>Nothing was really paid.</summary>
    public bool IsSandbox { get; init; }

    /// <summary>The store's proof, if it gave one.</summary>
    public PurchaseProof? Proof { get; init; }

    /// <summary>Where in the game it was begun, and what else belongs to it.</summary>
    public string? Source { get; init; }
    public IReadOnlyDictionary<string, string>? Information { get; init; }

    /// <summary>Null for one made of the product itself.</summary>
    public CommerceOrder? Order { get; init; }
}

public sealed record PurchaseProof(string Receipt, string Signature, string TransactionId);

public static class PurchaseEvents
{
    public static void Purchase(this AnalyticsFeature analytics, PurchaseReport purchase)
    {
        var parameters = new Dictionary<string, object?>
        {
            ["product_id"] = purchase.ProductId,
            ["amount"] = $"{purchase.Amount}",
            ["day"] = analytics.Day,
            ["id_in_config"] = purchase.IdInConfig,
            ["session"] = analytics.Session,
            ["current_hard_currency"] = purchase.CurrentHardCurrency,
            ["type_of_purchaser"] = purchase.TypeOfPurchaser,
            ["dollar_equivalent"] = purchase.DollarEquivalent,
            ["is_sub"] = purchase.IsSubscription,
            ["module"] = purchase.Module,
            ["value"] = purchase.Amount,
            ["currency"] = CommercePrice.DollarUnit,
        };
        if (purchase.Proof is { } proof)
        {
            parameters["receipt"] = proof.Receipt;
            parameters["signature"] = proof.Signature;
            parameters["transactionId"] = proof.TransactionId;
        }
        if (purchase.Source != null)
            parameters["source"] = purchase.Source;
        foreach (var (key, value) in purchase.Information ?? new Dictionary<string, string>())
            parameters.TryAdd(key, value);
        analytics.Send(purchase.IsSandbox ? "test_purchase" : "purchase", parameters);
        if (purchase.IsSandbox)
            return;
        if (purchase.Proof != null)
            AppMetricaAnalytics.SendVNAPurchaseEvent(purchase);
        analytics.ReportPurchaseEcommerce(purchase.Order ?? new(ToCommerceProduct(purchase)));
    }

    public static void PurchaseSucceded(this AnalyticsFeature analytics, string productId, int idInConfig) =>
        analytics.Send("purchase_succeded", Product(analytics, productId, idInConfig));

    public static void PurchaseFailed(
        this AnalyticsFeature analytics,
        string productId,
        int idInConfig,
        string errorCode,
        string? errorMessage,
        string? receipt
    )
    {
        var parameters = Product(analytics, productId, idInConfig);
        parameters["errorCode"] = errorCode;
        parameters["errorMessage"] = new Dictionary<string, object?>
        {
            [errorMessage ?? ""] = new Dictionary<string, object?> { ["receipt"] = receipt },
        };
        analytics.Send("purchase_failed", parameters);
    }

    static Dictionary<string, object?> Product(AnalyticsFeature analytics, string productId, int idInConfig) =>
        new()
        {
            ["product_id"] = productId,
            ["id_in_config"] = idInConfig,
            ["day"] = analytics.Day,
            ["session"] = analytics.Session,
        };

    static CommerceProduct ToCommerceProduct(PurchaseReport purchase) =>
        new(purchase.ProductId)
        {
            Name = purchase.Name,
            ActualPrice = new(decimal.CreateSaturating(purchase.DollarEquivalent), CommercePrice.DollarUnit),
        };
}
