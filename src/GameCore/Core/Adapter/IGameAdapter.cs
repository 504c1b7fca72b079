using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>All that the framework asks of the game.</summary>
public interface IGameAdapter
{
    /// <summary>The player's name on all servers; empty until there is one.</summary>
    string PlayerId { get; }

    /// <summary>The player's private key with the game server.</summary>
    string PlayerKey { get; }

    string Nickname { get; }

    /// <summary>The picture as JSON text.</summary>
    string Icon { get; }

    string Country { get; }

    /// <summary>The version of the game's balance.</summary>
    string ConfigVersion { get; }

    long League { get; }
    double Score { get; }
    double WeeklyScore { get; }
    long Spheres { get; }
    long WeeklySpheres { get; }

    /// <summary>In unix seconds.</summary>
    long StartGameDate { get; }

    /// <summary>A name that the registration offers, short enough for its field.</summary>
    string SuggestNickname();

    void RegisterPlayer(string nickname, string icon, string country, Block? onSuccess, FailBlock? onFail);
    void UpdatePlayer(string nickname, string icon, string country, Block? onSuccess, FailBlock? onFail);

    /// <summary>Brings the week's score and spheres up to date before they are read.</summary>
    void UpdateWeeklyScores();

    string AmountToPrettyString(double amount);

    /// <summary>The hard currency that the player has, as it is shown.</summary>
    string CurrencyAmount { get; }

    /// <summary>What other purchases have reserved does not count.</summary>
    bool CanSpendHardCurrency(PDouble currency);

    /// <summary>The player is to be asked before a feature takes so many crystals for a single tap.</summary>
    /// <param name="rule">Null for the game's own.</param>
    bool IsAsked(PDouble currency, IPurchaseConfirmation? rule = null);

    /// <summary>
    /// Makes sure that the player can pay, perhaps after he was offered more, and keeps the sum from other purchases.
    /// Features leave this and the next two to <see cref="CrystalPayment"/>.
    /// </summary>
    void PrepareForSpendHardCurrency(PDouble currency, Block? onSuccess, FailBlock? onFail);

    bool SpendHardCurrency(PDouble currency, PlaceOfSpendResources place);
    void ReleaseHardCurrency(PDouble currency);
    void AddHardCurrency(PDouble currency);

    /// <summary>An amount of some currency changed.</summary>
    event Block? OnChangeCurrency;

    /// <summary>True when the game took it.</summary>
    bool AddSoftCurrency(PDouble soft);

    sealed bool HasSubscription => !string.IsNullOrEmpty(SubscriptionId);

    /// <summary>The store's name of the subscription that the player has.</summary>
    string? SubscriptionId { get; }

    void PurchaseSubscription(Block? onSuccess, FailBlock? onFail);
    void GiveRateReward(PDouble rewardCount);

    BattlePassRewardType CanTakeBattlePassReward(int battlePassId, BattlePassLevelInfo levelInfo);
    void TakeBattlePassReward(int battlePassId, BattlePassRewardInfo rewardInfo);
    void PurchaseBattlePass(int battlePassId, Block? onSuccess, FailBlock? onFail);
    void StartBattlePassBattle(int battlePassId);

    string ClanJoinToken { get; }
    void UpdateClanJoinToken(string token);

    /// <summary>Further fields for the clan server, with a score and with a new clan.</summary>
    JsonObject GenerateAdditionalScoreData();
    JsonObject GenerateAdditionalDataForCreateClan();

    void GiveClanBattleReward(int battlePosition);
    void GiveClanTopReward(int topPosition);
    void LeagueTakeReward(int playerLeague);

    ActiveBadge? ActiveBadge { get; set; }
    IEnumerable<PlayerBadge> UnlockedBadges { get; set; }

    /// <summary>Badges of the game's own, beside those of the clans.</summary>
    IBadgeConfigurationRepository? PlayerBadgesConfig { get; }
    IBadgeConfigurationRepository? ClanBadgesConfig { get; }

    // resources that members of a clan give each other
    IReadOnlyList<GameResource> CreateResourceList();
    sealed bool IsAvailableResource(GameResource resource) => IsAvailableResource(resource.Type, resource.Id);
    bool IsAvailableResource(int resourceType, long resourceId);
    double GetCurrentAmountOfResources(GameResource resource);
    double GetRequestingAmountOfResources(GameResource resource);
    bool SpendResource(int resourceType, long resourceId, double amount);

    /// <summary>True when the game took it.</summary>
    bool AddResource(int resourceType, long resourceId, double value);

    /// <summary>What a resource is needed for.</summary>
    void GetInGameResourceDependInfo(int resType, long resId, int maxRequired, Block<ResourceDependInfo> onSuccess);

    double CoinsPerSecond { get; }

    bool CanTakeDailyLoginMainReward(int day);
    void TakeDailyLoginReward(DailyLoginRewardInfo rewardInfo);
    void ShowAds(Block? onSuccess, FailBlock? onFail);
    void ShowRewarded(Block<AdsShowResult>? onSuccess, FailBlock? onFail);
    void ShowInterstitial(Block<AdsShowResult>? onSuccess, FailBlock? onFail);
    void PurchaseShopItem(Block<TRZAPurchaseResult>? onSuccess, FailBlock? onFail);

    /// <summary>What the debug screen shows of the game.</summary>
    IReadOnlyDictionary<string, object>? GetDebugModeData();
}

/// <summary>What hard currency was spent for.</summary>
public enum PlaceOfSpendResources
{
    Default,
    UpdatePlayer,
    CreateClan,
    UpdateClan,
    BuyGlobalMessages,
    BuySticker,
    BuyPlayerBadge,
    PerksReset,
    PVPArenaEnergy,
    LuckyWheel,
    BattlePass,
    Quests,
    VersusEvent,
    Roulette,
}

/// <summary>Which reward of a stage can be taken.</summary>
public enum BattlePassRewardType
{
    NoneOrTaken,
    Base,
    Alternative,
}

/// <param name="Level">Counts from 1.</param>
public sealed record BattlePassLevelInfo(bool IsPaid, int Level);

/// <param name="AdditionalInfo">The reward as the game's own JSON text.</param>
public sealed record BattlePassRewardInfo(int Id, int Type, string AdditionalInfo, bool IsPaid);

/// <param name="Id">The reward's day in the calendar.</param>
/// <param name="TakenDay">The day on which it is taken.</param>
/// <param name="AdditionalInfo">The reward as the game's own JSON text.</param>
public sealed record DailyLoginRewardInfo(
    int Id,
    int Type,
    int DailyLoginId,
    int TakenDay,
    bool ForAds,
    string AdditionalInfo
);

public sealed record AdsShowResult(string Name, string Source);

/// <param name="Source">Where the purchase was begun.</param>
public sealed record TRZAPurchaseResult(string Source);

/// <summary>Names the present run of the program to the servers.</summary>
public interface ISessionInfoProvider
{
    string SessionId { get; }
}
