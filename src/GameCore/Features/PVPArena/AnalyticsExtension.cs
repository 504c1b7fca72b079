/*
 * Builds the arena's two statistics events, each a set of fields nested under one named key, and
 * posts them through the adapter. With a null adapter nothing is posted.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Fields = System.Collections.Generic.Dictionary<string, object?>;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>What the arena tells the statistics.</summary>
public static class AnalyticsExtension
{
    /// <summary>The result is the name of a member without a value.</summary>
    public static void PVPEventBattle(
        this IAnalyticsAdapter? adapter,
        int enemyBattleScore,
        PVPArenaBattleResult battleResult
    )
    {
        // A win against a score of 120 gives pvp_score = 120 and win = null; renaming a member of
        // the enum therefore changes the key that is sent.
        var fight = new Fields { ["pvp_score"] = enemyBattleScore, [$"{battleResult}".ToLowerInvariant()] = null };
        adapter?.PostEvent("pvp_event_fight", new() { ["start_fight_against"] = fight }, default);
    }

    public static void OnBuyPVPEnergy(this IAnalyticsAdapter? adapter, string currentCurrencyAmount)
    {
        // Both features are looked up even when the adapter is null. The day is full days of play
        // time, not a calendar date.
        var purchase = new Fields
        {
            ["day"] = $"{DateUtils.SecondsToFullDays(VNGC.Features.Need<ChronometerFeature>().TotalTime)}",
            ["session"] = $"{VNGC.Features.Need<CoreDefaultsFeature>().SessionsCount}",
            ["current_crystals"] = currentCurrencyAmount,
        };
        adapter?.PostEvent("buy_energy_pvp_event", new() { ["energy_5"] = purchase }, default);
    }
}
