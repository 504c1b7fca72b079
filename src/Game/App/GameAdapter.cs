using System.Runtime.CompilerServices;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Game.App;

/// <summary>
/// The game as the framework sees it, found in the root "core". This part pays and is paid; each other subject has a
/// file of its own.
/// </summary>
public sealed partial class GameAdapter : IGameAdapter
{
    readonly PlayerManager playerManager = DI.Need<PlayerManager>();

    // it comes with the launch, after the adapter
    readonly LazyInject<MetaCurrencyManager> wallet = new();

    /// <summary>Crystals that are promised to purchases which wait for a server.</summary>
    double reserved;

    public GameAdapter()
    {
        DI.Need<ShoppingManager>().OnCurrencyUpdate.Subscribe(() => OnChangeCurrency.SafeInvoke());
        DI.Add<IGameAdapter>(this, "core");
    }

    public event Block? OnChangeCurrency;

    public string CurrencyAmount => AmountToPrettyString(wallet.Value.GetCurrency(CurrencyType.Hard));

    public string AmountToPrettyString(double amount) => AmountUtils.ToPrettyString(amount);

    public void PrepareForSpendHardCurrency(PDouble currency, Block? onSuccess, FailBlock? onFail)
    {
        if (wallet.Value.CanBuy(new(CurrencyType.Hard, reserved + currency)))
        {
            reserved += currency;
            onSuccess.SafeInvoke();
            return;
        }
        var text = VNGC.Localization.Get(LocalizeKeys.notificationDonationExpired);
        VNGC.Features.Notifications()?.ShowNotification(NotificationType.Warning, text);
        onFail.SafeInvoke(GameErrorCodes.NotEnoughMoney);
    }

    public void SpendHardCurrency(PDouble currency, PlaceOfSpendResources place)
    {
        ReleaseHardCurrency(currency);
        if (!wallet.Value.Buy(new(CurrencyType.Hard, currency), $"{place}"))
            DebugUtils.WarningMsg(this, "Not enough money");
    }

    public void ReleaseHardCurrency(PDouble currency) => reserved = Math.Max(0, reserved - currency);

    public void AddHardCurrency(PDouble currency) => wallet.Value.AddCurrency(CurrencyType.Hard, currency);

    public bool AddSoftCurrency(PDouble soft) => wallet.Value.AddCurrency(CurrencyType.Soft, soft);

    public void GiveRateReward(PDouble rewardCount) => AddHardCurrency(rewardCount);

    public IReadOnlyDictionary<string, object>? GetDebugModeData() => null;

    /// <summary>What a member throws until the game can do it, so that no caller takes silence for an answer.</summary>
    static NotImplementedException Missing([CallerMemberName] string member = "") =>
        new($"{nameof(GameAdapter)}.{member} is not there yet.");
}

public static class LocalizeKeys
{
    public const string notificationDonationExpired = "CLANS_NOTIF_ERROR_DONATION";
}
