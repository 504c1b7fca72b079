using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Ads;

/// <summary>One network that has advertisements.</summary>
/// <param name="name">Its key in the parameters.</param>
public abstract class AdsNetModule(string name, NetworkSettings settings)
{
    public string Name => name;

    /// <inheritdoc cref="NetworkSettings.ManualFirstLoading"/>
    public bool ManualFirstAdLoading => settings.ManualFirstLoading;

    public event Block<AdKind, bool>? AvailabilityChanged;
    public event Block<double>? OfferWallCreditsReceived;

    public abstract bool IsAvailable(AdKind kind);

    /// <summary>Once, before all else.</summary>
    public abstract void Activate(bool loadAdsOnActivation);

    /// <summary>Answers whether one is there afterwards.</summary>
    public abstract Task<bool> TryToLoad(AdKind kind);

    /// <summary>Answers whether the player stayed to the end; clicks may come before.</summary>
    public abstract Task<AsyncResult<bool>> Show(AdKind kind, Block onClick);

    public virtual void InjectAnalyticsAdapter(IAnalyticsAdapter? adapter) { }

    public virtual void OnAppPaused() { }

    public virtual void OnAppResumed() { }

    protected void TellAvailability(AdKind kind) => AvailabilityChanged?.Invoke(kind, IsAvailable(kind));

    protected void TellCredits(double credits) => OfferWallCreditsReceived?.Invoke(credits);
}

/// <summary>A network that the parameters may name, but whose software is no part of the program: it never has anything.</summary>
public sealed class InertAdsNetModule(string name, NetworkSettings settings) : AdsNetModule(name, settings)
{
    public override bool IsAvailable(AdKind kind) => false;

    public override void Activate(bool loadAdsOnActivation) { }

    public override Task<bool> TryToLoad(AdKind kind) => Task.FromResult(false);

    public override Task<AsyncResult<bool>> Show(AdKind kind, Block onClick) =>
        Task.FromResult(AsyncResult<bool>.Failure(-1, null));
}
