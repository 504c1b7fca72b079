using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Donations;

/// <summary>Beside the field of the clan's chat: asks for cards when that is time, unless there are some to take.</summary>
public sealed class RequestController : FeedCustomActionButton
{
    readonly Button requestButton = null!;
    readonly Countdown requestLocked = null!;
    long nextLook;

    public override string Id => "warehouse";
    public override int Index => 0;

    static Warehouse? Warehouse => ClanCore.Current.State.Warehouse;

    protected override void Created()
    {
        requestButton.Clicked += () => Node.Above<ILanding>().Needed().FragmentsSystem.ShowResourceRequests();
        Node.Active = Warehouse != null;
    }

    protected override void Update()
    {
        if (Warehouse is not { } warehouse)
            return;
        LookForGifts(warehouse);
        var (hasGifts, mayAsk) = (warehouse.State.GiftsToTake > 0, warehouse.IsRequestAvailableByTime());
        requestButton.Node.Active = !hasGifts && mayAsk;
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

/// <summary>On the landing: leads to what others have given. It is the player's also after he has left their clan.</summary>
public sealed class GiftsController : Component
{
    readonly Button takeButton = null!;
    readonly CountMark giftsMark = null!;

    protected override void Created() =>
        takeButton.Clicked += () => Node.Above<ILanding>().Needed().FragmentsSystem.ShowResourceTake();

    protected override void Update()
    {
        var gifts = ClanCore.Current.State.Warehouse?.State.GiftsToTake ?? 0;
        takeButton.Node.Active = gifts > 0;
        giftsMark.Show(gifts);
    }
}
