using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Screens;

/// <summary>What content adds to the panels and pages that subjects name in code.</summary>
public sealed class CoreScreensConfiguration
{
    public ExternalFragments ExternalFragments { get; init; } = new();
}
