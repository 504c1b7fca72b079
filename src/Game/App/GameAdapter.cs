using System.Runtime.CompilerServices;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.App;

/// <summary>
/// The game as the framework sees it, found in the root "core". This part pays and is paid; each other subject has a
/// file of its own.
/// </summary>
public sealed partial class GameAdapter : IGameAdapter
{
    readonly PlayerManager playerManager = DI.Need<PlayerManager>();

    // they come with the launch, after the adapter
    readonly LazyInject<MetaCurrencyManager> wallet = new();
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<Granter> granter = new();

    public GameAdapter()
    {
        shoppingManager.OnCurrencyUpdate.Subscribe(() => OnChangeCurrency.SafeInvoke());
        shoppingManager.OnSubscriptionUpdate.Subscribe(() => playerManager.TellOthers().Forget());
        DI.Add<IGameAdapter>(this, "core");
    }

    public event Block? OnChangeCurrency;

    public string CurrencyAmount =>
        AmountToPrettyString(AmountUtils.RoundDown(wallet.Value.GetCurrency(CurrencyType.Hard)));

    public string AmountToPrettyString(double amount) => AmountUtils.ToPrettyString(amount);

    public bool CanSpendHardCurrency(PDouble currency) => purchases.Value.CanPay(new(CurrencyType.Hard, currency));

    public bool IsAsked(PDouble currency, IPurchaseConfirmation? rule = null) =>
        purchases.Value.IsAsked(new Price(CurrencyType.Hard, currency), rule);

    public void PrepareForSpendHardCurrency(PDouble currency, Block? onSuccess, FailBlock? onFail) =>
        Reserve(currency, onSuccess, onFail).Forget();

    public Task GotoExtraMoneyScreen(Price price) => DI.Need<IRouter>().OfferExtraMoney(price);

    public bool SpendHardCurrency(PDouble currency, PlaceOfSpendResources place)
    {
        ReleaseHardCurrency(currency);
        // the feature hands over its goods itself, in this frame
        if (purchases.Value.TryBuy(new(new(CurrencyType.Hard, currency), $"{place}", () => { })))
            return true;
        DebugUtils.WarningMsg(this, "Not enough money");
        return false;
    }

    public void ReleaseHardCurrency(PDouble currency) => purchases.Value.Release(currency);

    public void AddHardCurrency(PDouble currency) => Grant(CurrencyType.Hard, currency);

    public bool AddSoftCurrency(PDouble soft) => Grant(CurrencyType.Soft, soft);

    public void GiveRateReward(PDouble rewardCount) => AddHardCurrency(rewardCount);

    public IReadOnlyDictionary<string, object>? GetDebugModeData() => null;

    async Task Reserve(PDouble crystals, Block? onSuccess, FailBlock? onFail)
    {
        try
        {
            await GotoExtraMoneyScreen(new(CurrencyType.Hard, crystals));
        }
        catch (Exception e)
        {
            // the payment gets its answer all the same
            DebugUtils.Exception(e);
        }
        if (purchases.Value.TryReserve(crystals))
        {
            onSuccess.SafeInvoke();
            return;
        }
        var text = VNGC.Localization.Get(LocalizeKeys.notificationDonationExpired);
        VNGC.Features.Notifications()?.ShowNotification(NotificationType.Warning, text);
        onFail.SafeInvoke(GameErrorCodes.NotEnoughMoney);
    }

    /// <summary>False for an amount that the purse refuses.</summary>
    bool Grant(CurrencyType currency, double amount)
    {
        granter.Value.Grant(RewardCause.Feature, new CurrencyReward(currency, amount));
        return double.IsFinite(amount) && amount > 0;
    }

    /// <summary>What a member throws until the game can do it, so that no caller takes silence for an answer.</summary>
    static NotImplementedException Missing([CallerMemberName] string member = "") =>
        new($"{nameof(GameAdapter)}.{member} is not there yet.");
}

public static class LocalizeKeys
{
    public const string notificationDonationExpired = "CLANS_NOTIF_ERROR_DONATION";

    /// <summary>Follows the price of the subscription.</summary>
    public const string perMonth = "HUB_SHOP_PRO_BUTTON_BOTTOM";
}
