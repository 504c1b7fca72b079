using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.BattlePass;

public enum BattlePassLevelUpMethod
{
    Experience,
    Skip,
}

public static class BattlePassAnalyticsExtensions
{
    public static void PurchaseBattlePass(
        this IAnalyticsAdapter adapter,
        int battlePassId,
        long secondsToEnd,
        bool isLastChance
    ) =>
        adapter.PostEvent(
            "core_battle_pass_purchase",
            new(Describe(battlePassId, secondsToEnd)) { ["is_last_chance"] = isLastChance },
            default
        );

    public static void BattlePassTriggered(this IAnalyticsAdapter adapter, int battlePassId, long secondsToEnd) =>
        adapter.PostEvent("core_battle_pass_triggered", Describe(battlePassId, secondsToEnd), default);

    public static void ReportBattlePassUpLevel(
        this IAnalyticsAdapter adapter,
        int completedLevel,
        int passId,
        BattlePassType passType,
        BattlePassLevelUpMethod levelUpMethod
    )
    {
        Dictionary<string, object?> how = new()
        {
            [levelUpMethod == BattlePassLevelUpMethod.Skip ? "hard" : "xp"] = true,
        };
        adapter.PostEvent(
            "battle_pass",
            new()
            {
                ["id"] = passId,
                ["type"] = $"{passType}",
                ["up_level"] = new Dictionary<string, object?> { [$"{completedLevel}"] = how },
            },
            new(Day: false, CurrentSession: true, Country: false)
        );
    }

    static Dictionary<string, object?> Describe(int battlePassId, long secondsToEnd) =>
        new() { ["battle_pass_id"] = battlePassId, ["days_to_end"] = DateUtils.SecondsToFullDays(secondsToEnd) };
}
