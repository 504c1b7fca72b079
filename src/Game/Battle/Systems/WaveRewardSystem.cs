/*
 * Looks up what a wave yields in each currency and puts the amounts up as labels above the
 * castles. Run only asks whether a wave was completed during a battle; GiveWaveReward gathers the
 * amounts and hands them to the container.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows over the player's castles what a completed wave is worth. It pays nothing: the win does.</summary>
sealed class WaveRewardSystem : ISystem
{
    /// <summary>
    /// A currency added here needs its own case in GetPropertyKey as well.
    /// </summary>
    static readonly CurrencyType[] currencies = [CurrencyType.Battle, CurrencyType.Soft];
    static readonly Vector2 aboveCastle = new(0, 2.5f);

    [With(typeof(WaveCompletedEvent))]
    readonly Filter eventsFilter = null!;

    [With(typeof(MainPlayerCastleTag), typeof(Position))]
    readonly Filter castles = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<CurrencyMultiplyManager> currencyManager = new();
    readonly LazyInject<IUnitsRewardContainer> rewardContainer = new();

    public void Run()
    {
        // Several events in one run give one set of labels. The events are not removed here, so
        // they have to be gone by the next run, or the labels come again.
        if (eventsFilter.Count > 0 && battleManager.Value is { IsBattle: true })
            GiveWaveReward();
    }

    void GiveWaveReward()
    {
        var labels = currencies
            .Select(type => (type, Value: currencyManager.Value.GetUpgradeValue(GetPropertyKey(type), type)))
            .Where(label => label.Value > 0)
            .ToList();
        foreach (var castle in castles)
            rewardContainer.OrNull?.CreateInfoItem(labels, castle.Get<Position>() + aboveCastle, isOrder: true);
    }

    static UnitPropertyKey GetPropertyKey(CurrencyType type) =>
        type switch
        {
            CurrencyType.Battle => UnitPropertyKeys.rewardWaveBattle,
            CurrencyType.Soft => UnitPropertyKeys.rewardWaveSoft,
            _ => "",
        };
}
