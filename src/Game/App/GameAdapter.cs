using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Game.App;

/// <summary>Tells the framework who the player is, and lets it pay him and be paid. Found in the root "core".</summary>
public sealed class GameAdapter : IGameAdapter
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

    public string PlayerId => playerManager.PlayerId;
    public string PlayerKey => Player.PrivateKey;
    public string Nickname => playerManager.ValidatedNickname;
    public string Icon => Player.Icon;
    public string Country => Player.Country;
    public string ConfigVersion => "0.1.0";
    public long League => Player.League;
    public double Score => Player.Score;
    public double WeeklyScore => Player.WeeklyScore;
    public long Spheres => Player.Spheres;
    public long WeeklySpheres => Player.WeeklySpheres;
    public long StartGameDate => Player.StartGameDate;
    public string ClanJoinToken => Player.ClanJoinToken;
    public string CurrencyAmount => AmountToPrettyString(wallet.Value.GetCurrency(CurrencyType.Hard));

    public ActiveBadge? ActiveBadge
    {
        get => Player.ActiveBadge;
        set => Player.ActiveBadge = value;
    }

    public IEnumerable<PlayerBadge> UnlockedBadges
    {
        get => Player.UnlockedBadges;
        set => Player.UnlockedBadges = [.. value];
    }

    PlayerState Player => playerManager.Player;

    /// <inheritdoc cref="PlayerManager.ValidatePlayer"/>
    public Task<AsyncResult> ValidateLocalPlayer() => playerManager.ValidatePlayer();

    public void UpdateWeeklyScores() => playerManager.UpdateWeeklyScores();

    public void UpdateClanJoinToken(string token) => Player.ClanJoinToken = token;

    public JsonObject GenerateAdditionalDataForCreateClan() => new() { ["player[score]"] = Score };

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
}

public static class LocalizeKeys
{
    public const string notificationDonationExpired = "CLANS_NOTIF_ERROR_DONATION";
}
