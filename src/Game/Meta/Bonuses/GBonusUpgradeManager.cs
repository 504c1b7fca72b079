using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>What the game asks of the global bonuses. Found in the root "core"; a battle that is only tried out has none.</summary>
public interface IGBonusUpgradeManager
{
    /// <summary>The rewards of a bonus have begun to apply.</summary>
    Observable<BonusPropertyKey> Upgrade { get; }
    MetaBonusPropertiesInfo State { get; }

    /// <summary>What the running bonuses add to earnings in a currency, as a fraction.</summary>
    float GetCurrencyUpgradePercent(CurrencyType currencyType);

    bool HasOpenAnyBonus();

    /// <summary>A screen with the list of bonuses has something to show.</summary>
    bool HasListedBonus();

    void SendUpgradeEvent(BonusPropertyKey key);

    /// <summary>What the open bonuses that are bound to a location add there, as a fraction.</summary>
    float GetLocationPercentFactor(string locationId);
}

public sealed class GBonusUpgradeManager : IGBonusUpgradeManager
{
    readonly Subject<BonusPropertyKey> upgradeGBonus = new();

    public GBonusUpgradeManager()
    {
        var game = DI.Need<IGameController>();
        State = game.State.MetaState.BonusPropertiesInfo;
        State.CreateEntitiesCache(game.World);
        DI.Add<IGBonusUpgradeManager>(this, "core");
        DebugUtils.Log(nameof(GBonusUpgradeManager), "Initialized");
    }

    public Observable<BonusPropertyKey> Upgrade => upgradeGBonus;
    public MetaBonusPropertiesInfo State { get; }

    public float GetCurrencyUpgradePercent(CurrencyType currencyType)
    {
        var (bonuses, percent) = (State.EntitiesCache, 0);
        for (var i = 0; i < bonuses.Count; i++)
            if (bonuses[i].Try<GBonusUpgradeValues>(out var values))
                percent += values.Currency?.GetValueOrDefault(currencyType) ?? 0;
        return percent / 100f;
    }

    public bool HasOpenAnyBonus() => State.EntitiesCache.Any(bonus => bonus.Has<GBonusOpenTag>());

    public bool HasListedBonus() => State.EntitiesCache.Any(BonusUpdateCanvasSystem.IsListed);

    public void SendUpgradeEvent(BonusPropertyKey key) => upgradeGBonus.OnNext(key);

    public float GetLocationPercentFactor(string locationId) =>
        State
            .EntitiesCache.Where(bonus => bonus.Has<GBonusOpenTag>())
            .SelectMany(bonus => bonus.Get<GBonusContainer>().Bonus.LevelContainers)
            .Where(level =>
                level.Conditions.Find<LocationBonusConditionTask>() is { IsRunning: true } place
                && place.LocationId == locationId
            )
            .Sum(level => level.Rewards.OfType<AllCurrencyGBonusTask>().FirstOrDefault()?.PercentApply ?? 0) / 100f;
}
