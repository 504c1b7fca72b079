using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat.Global;

/// <summary>Sells more messages, and the subscription that needs none.</summary>
public sealed class GlobalChatBuyController : BottomPanelController
{
    readonly PriceView buyButton = null!;
    readonly Button subscriptionButton = null!;
    readonly Label buyMessagesCountText = null!;

    static ClanCore Core => ClanCore.Current;
    static GlobalChat Quota => Core.State.GlobalChat.Needed();

    protected override void Created()
    {
        base.Created();
        buyButton.Node.Need<Button>().Clicked += () => Buy().Forget();
        subscriptionButton.Clicked += () => Core.Game.PurchaseSubscription(OnSubscribed, OnFail);
    }

    protected override void PostOpenPanelRoutine()
    {
        buyMessagesCountText.Text = $"+{Quota.Config.BuyMessagesCount}";
        CrystalPrice.Show(buyButton, Quota.Config.BuyMessagesPrice);
        Core.Analytics.OnSubscriptionAlertOpen();
    }

    async Task Buy()
    {
        var result = await Quota.TryBuyMessages();
        if (!result.Success)
            OnFail(result.ErrorCodeOrDefault, result.ErrorMessage);
        else if (!Gone)
            ClosePanel();
    }

    void OnSubscribed()
    {
        Core.Analytics.OnSubscribedFromAlert();
        if (!Gone)
            ClosePanel();
    }

    static void OnFail(long code, string? message)
    {
        Log.Info("Chat", $"No messages were bought: {code}; {message}");
        if (code == GameErrorCodes.NotEnoughMoney)
            ClanTexts.Warn("CLANS_NOTIF_ERROR_DONATION");
    }
}
