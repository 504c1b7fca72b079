using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Donations;

/// <summary>Beside the field of the clan's chat: takes what others have given, or asks for more when that is time.</summary>
public sealed class RequestController : FeedCustomActionButton
{
    readonly Button requestButton = null!;
    readonly Button takeButton = null!;
    readonly Countdown requestLocked = null!;
    readonly CountMark giftsMark = null!;
    long nextLook;

    public override string Id => "warehouse";
    public override int Index => 0;

    static Warehouse? Warehouse => ClanCore.Current.State.Warehouse;

    protected override void Created()
    {
        requestButton.Clicked += () => Node.Above<ILanding>().Needed().FragmentsSystem.ShowResourceRequests();
        takeButton.Clicked += () => Node.Above<ILanding>().Needed().FragmentsSystem.ShowResourceTake();
        Node.Active = Warehouse != null;
    }

    protected override void Update()
    {
        if (Warehouse is not { } warehouse)
            return;
        LookForGifts(warehouse);
        var (hasGifts, mayAsk) = (warehouse.State.GiftsToTake > 0, warehouse.IsRequestAvailableByTime());
        takeButton.Node.Active = hasGifts;
        requestButton.Node.Active = !hasGifts && mayAsk;
        giftsMark.Show(warehouse.State.GiftsToTake);
        if (requestLocked.Node.Active == (!hasGifts && !mayAsk))
            return;
        requestLocked.Node.Active = !requestLocked.Node.Active;
        requestLocked.Run(() => warehouse.TimeTillRequest);
    }

    /// <summary>They come only to who has asked.</summary>
    void LookForGifts(Warehouse warehouse)
    {
        var pause = Math.Max(1, warehouse.Config.InvalidateInterval);
        if (TimeModule.TimeTill(nextLook, pause) > 0)
            return;
        nextLook = TimeModule.ActualTime + pause;
        warehouse.ValidateIncomingDonations();
        if (!warehouse.IsRequestAvailableByTime())
            warehouse.TryToValidateWithServer().Forget();
    }
}
