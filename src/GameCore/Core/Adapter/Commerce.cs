namespace Vendral.GameCore.Core;

/// <summary>Which standard properties go with an event.</summary>
public readonly record struct AdditionalProps(bool Day, bool CurrentSession, bool Country);

// What analytics learn of the store: a screen led to a product, which was ordered.
public sealed record CommercePrice(decimal Price, string Unit)
{
    public const string DollarUnit = "USD";
}

public sealed record CommerceProduct(string InAppName)
{
    public string? Name { get; init; }
    public CommercePrice? ActualPrice { get; init; }
    public CommercePrice? OriginalPrice { get; init; }
    public IReadOnlyList<string> PromoCodes { get; init; } = [];

    /// <summary>The steps that led to the product.</summary>
    public IReadOnlyList<string> Path { get; init; } = [];

    public IReadOnlyDictionary<string, string?>? Payload { get; init; }
}

public sealed record CommerceOrder(CommerceProduct Product)
{
    public CommerceReferrer? Referrer { get; init; }
    public IReadOnlyDictionary<string, string?>? Payload { get; init; }
}

public sealed record CommerceReferrer
{
    public string? Identifier { get; init; }
    public string? Type { get; init; }
    public CommerceScreenView? ScreenView { get; init; }
}

public sealed record CommerceScreenView(string Name)
{
    public IReadOnlyList<string> Path { get; init; } = [];
    public IReadOnlyDictionary<string, string?>? Payload { get; init; }
}
