using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>What the arena asks of the game.</summary>
public interface IPVPArenaGameAdapter
{
    /// <summary>Null where battles cost no energy.</summary>
    IPVPArenaEnergyRestorer? EnergyRestorer { get; }

    /// <summary>The game has told the player why one does not begin.</summary>
    Task<AsyncResult> StartBattle();

    /// <summary>Grants the chest, and tells of it in the same frame, so that it is saved with the victories it cost.</summary>
    void CollectReward(Block? successHandler, FailBlock? failHandler);

    /// <summary>Grants what the league pays; it is marked as taken already.</summary>
    void CollectLeagueReward(int league);

    void OpenLeagueRewardScreen(int league);
    void OpenBattleHistoryScreen();
    void OpenOfflineBattlesScreen(IReadOnlyList<PVPArenaOfflineBattleItem> battles);

    /// <summary>Null leaves the name to the arena.</summary>
    string? GetLeagueName(int league);

    /// <summary>The short name that stands inside other texts; null leaves it to the arena.</summary>
    string? GetLeagueParameterName(int league);
}

/// <summary>The game's ways to more energy.</summary>
public interface IPVPArenaEnergyRestorer
{
    event Block? AdsBecomeAvailable;
    event Block? PriceUpdated;

    bool CanRestoreWithAds { get; }

    /// <summary>One is ready now.</summary>
    bool AdsAvailable { get; }
    bool CanRestoreWithHardCurrency { get; }
    bool CanRestoreWithShopPurchase { get; }
    string ShopPurchasePrice { get; }

    /// <summary>Succeeds when it was watched to its end.</summary>
    void ShowAds(Block? onSuccess, FailBlock? onFail);

    void TryToLoadAds();
    double GetHardCurrencyPrice(int purchasesLeft);

    /// <summary>
    /// A store may deliver after a restart, when nobody waits any more. So the game calls
    /// <see cref="PVPArenaFeature.OweEnergy"/> whenever it does, and this success only follows that.
    /// </summary>
    void PurchaseShopItem(Block? onSuccess, FailBlock? onFail);
}

/// <summary>Whoever keeps the player's badges hands this to <see cref="PVPArenaFeature.Badges"/>.</summary>
public interface IPVPArenaBadges
{
    bool TopLeagueBadgeUnlocked { get; }
    AddressableSprite? TopLeagueBadgeIcon { get; }

    bool HasSeasonBadge(int season);
    void UpdatePVPArenaSeasonProgress(int season);
    void UpdatePVPArenaTopLeagueProgress();
}

public sealed record PVPArenaOfflineBattleItem(PVPArenaOfflineBattle Battle, IPlayer Player);

public enum PVPArenaBattleResult
{
    Win,
    Lose,
    Quit,
}
