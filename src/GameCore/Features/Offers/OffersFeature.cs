namespace Vendral.GameCore.Features.Offers;

/// <summary>Offers for a short time; there are none yet.</summary>
public sealed class OffersFeature() : Feature(FeatureDependencyType.Offers, "Offers Feature");
