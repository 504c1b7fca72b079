using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.Offers;

/// <summary>All that decides on an offer besides the offer itself: who plays, where and when.</summary>
public sealed record OfferProviderCollection(
    IOfferUserTypeProvider UserTypeProvider,
    IPlatformTypeProvider PlatformProvider,
    IRegionProvider RegionProvider,
    ITimeProvider TimeProvider
);

public interface IOfferUserTypeProvider
{
    OfferUserType CurrentUserType { get; }
}

public interface IPlatformTypeProvider
{
    OfferPlatformTypes CurrentPlatformTypes { get; }
}

public interface IRegionProvider
{
    OfferRegion CurrentRegion { get; }
}

public interface ITimeProvider
{
    /// <summary>Unix seconds.</summary>
    long ActualTime { get; }

    /// <summary>Seconds since the first launch.</summary>
    long CurrentTime { get; }
    long CurrentDay => CurrentTime / (long)TimeSpan.FromDays(1).TotalSeconds;
}

sealed class OfferUserTypeHelper(TRZAFeature? backend) : IOfferUserTypeProvider
{
    public OfferUserType CurrentUserType => backend?.GetPurchaserType().ToOfferPurchaserType() ?? OfferUserType.Default;
}

/// <summary>The same platform as the store and the backend are told.</summary>
sealed class PlatformTypeHelper : IPlatformTypeProvider
{
    public OfferPlatformTypes CurrentPlatformTypes => OfferPlatformTypes.Android;
}

sealed class RegionHelper : IRegionProvider
{
    public OfferRegion CurrentRegion => new(NativeUtils.GetLocaleRegion());
}

sealed class TimeHelper(ChronometerFeature chronometer) : ITimeProvider
{
    public long ActualTime => chronometer.ActualTime;
    public long CurrentTime => chronometer.TotalTime;
}
