using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Shell;

/// <summary>What a game adds to the framework's start.</summary>
public sealed record AppInitializationOptions
{
    /// <summary>Views of the game's own popups.</summary>
    public IReadOnlyList<IAlertControllerFactory> AlertControllerFactories { get; init; } = [];

    /// <summary>Further places where the save is kept.</summary>
    public IReadOnlyList<ISaveService> SaveServices { get; init; } = [];

    /// <summary>Add fields to the requests about purchases.</summary>
    public IReadOnlyList<IPurchaseDataProvider> PurchaseDataProviders { get; init; } = [];

    /// <summary>Does not wait for the outside services that collect reports.</summary>
    public bool SkipFirebaseInitialization { get; init; }
}
