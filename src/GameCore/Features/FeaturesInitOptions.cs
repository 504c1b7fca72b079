using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features;

/// <summary>What the application hands to every feature when it starts.</summary>
public sealed record FeaturesInitOptions
{
    /// <summary>Called with each failure, after the player was told.</summary>
    public FailBlock? OnError { get; init; }

    /// <summary>Where alerts are shown.</summary>
    public Node? AlertsRoot { get; init; }

    /// <summary>Views of the game's own popups.</summary>
    public IReadOnlyList<IAlertControllerFactory> AlertControllerFactories { get; init; } = [];

    /// <summary>Further places where the save is kept.</summary>
    public IReadOnlyList<ISaveService> SaveServices { get; init; } = [];

    /// <summary>The player's account with a cloud; without one the game saves on this computer only.</summary>
    public CloudSaveProvider? CloudSaveProvider { get; init; }

    /// <summary>Add fields to the requests about purchases.</summary>
    public IReadOnlyList<IPurchaseDataProvider> PurchaseDataProviders { get; init; } = [];

    /// <summary>Gets the texts of a download by the names of their files, and throws where the game cannot use them.</summary>
    public Func<IReadOnlyDictionary<string, string>, Task>? CheckDownloadedFiles { get; init; }

    /// <summary>Where rewards fly to their counters.</summary>
    public Node? DropItemSystemsRoot { get; init; }

    /// <summary>Where the framework's own windows are.</summary>
    public ScreensFeatureInitOptions? ScreensFeatureInitOptions { get; init; }
}
