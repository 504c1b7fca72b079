using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Collections;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>
/// Says what a stronger castle means in a battle: where it can, to one of those whom opponents play at present.
/// </summary>
static class StrengthText
{
    /// <summary>Empty where numbers say enough.</summary>
    public static string Compare(UnitPropertyKey key, int level, float now, float next) =>
        key == UnitPropertyKeys.damage ? CompareShots(level, now, next)
        : key == UnitPropertyKeys.health ? TakeTurns(level, CountBlows(next - now))
        : key == UnitPropertyKeys.criticalChance && now > 0 ? Write("PROPERTY_CRITICAL_FELT", OneIn(next), OneIn(now))
        : key == UnitPropertyKeys.regeneration ? Write("PROPERTY_REGENERATION_FELT", 60 * (next - now))
        : key == UnitPropertyKeys.vampirism ? Write("PROPERTY_VAMPIRISM_FELT")
        : key == UnitPropertyKeys.luckChance && now > 0 && GetLasting(UnitPropertyKeys.luckCooldown) is > 0 and var rest
            ? CompareLuck(rest / now, rest / next)
        : key == UnitPropertyKeys.luckCooldown && GetLasting(UnitPropertyKeys.luckChance) is > 0 and var chance
            ? CompareLuck(now / chance, next / chance)
        : key == UnitPropertyKeys.rewardUnitSoft ? CountSpoils("PROPERTY_KILL_GOLD_FELT", CurrencyType.Soft, now, next)
        : key == UnitPropertyKeys.rewardUnitBattle
            ? CountSpoils("PROPERTY_KILL_IRON_FELT", CurrencyType.Battle, now, next)
        : "";

    /// <summary>
    /// One step speaks of the first enemy, the next one of the last. Enemies grow as well, so that of the same enemy two
    /// steps would often promise the same.
    /// </summary>
    static string TakeTurns(int level, IEnumerable<string> enemies) =>
        level % 2 == 0 ? enemies.FirstOrDefault("") : enemies.LastOrDefault("");

    /// <summary>
    /// Only the first step counts all the shots. Enemies grow, and soon the same one would need as many again; what a
    /// later step saves stays true. Two in a row speak of two enemies, where there are as many.
    /// </summary>
    static string CompareShots(int level, float now, float next)
    {
        var shots =
            from enemy in ReadEnemies(UnitPropertyKeys.health)
            let few = (Now: MathF.Ceiling(enemy.Value / now), Next: MathF.Ceiling(enemy.Value / next))
            where few.Next < few.Now
            orderby few.Now
            select (few.Now, few.Next, enemy.Name);
        var felt = shots.ToList();
        if (felt.Count == 0)
        {
            var enough = MathF.Ceiling(now / (next - now));
            return Write("PROPERTY_DAMAGE_SAVED", enough, enough + 1);
        }
        if (level == 0)
            return Write("PROPERTY_DAMAGE_FELT", felt[0].Next, felt[0].Now, felt[0].Name);
        var most = felt.OrderByDescending(one => one.Now - one.Next).Take(2);
        return TakeTurns(level, most.Select(one => Write("PROPERTY_DAMAGE_FEWER", one.Now - one.Next, one.Name)));
    }

    /// <summary>Of all but bombs; who hits hardest comes first.</summary>
    static IEnumerable<string> CountBlows(float health) =>
        from enemy in ReadEnemies(UnitPropertyKeys.damage)
        let more = MathF.Floor(health / enemy.Value)
        where more > 1
        orderby more
        select Write("PROPERTY_HEALTH_FELT", more, enemy.Name);

    /// <summary>What the last victory would have brought in addition.</summary>
    static string CountSpoils(string text, CurrencyType type, float now, float next)
    {
        var spoils = DI.Need<GameState>().ActivitiesState.Storyline.LastSpoils;
        var more = MathF.Round((next - now) * spoils.GetValueOrDefault(type));
        return more > 0 ? Write(text, more) : "";
    }

    static IEnumerable<(string Name, float Value)> ReadEnemies(UnitPropertyKey stat)
    {
        var heroes = DI.Need<GameState>().HeroesState;
        return from card in DI.Need<BattleState>().ChooseEnemyDeck().Cards
            let value = heroes.GetUpgradeData(card.CardId)?.GetStat(card.Level, s => s.Key == stat) ?? 0
            where value > 0
            let name = VNGC.Localization.Get(HeroCard.Find(card.CardId)?.Description.TitleKey ?? "")
            // a line ends before a name, not within it
            select (name.Replace(' ', '\u00a0'), value);
    }

    /// <summary>Seconds from one stroke of luck to the next, on average.</summary>
    static string CompareLuck(float now, float next) =>
        Write("PROPERTY_LUCK_FELT", MathF.Round(next), MathF.Round(now));

    static float? GetLasting(UnitPropertyKey key) =>
        DI.Need<GameState>().MetaState.PropertiesInfo.GetProperty(key)?.CurrentLevel?.Value;

    static float OneIn(float chance) => MathF.Round(1 / chance, MidpointRounding.AwayFromZero);

    static string Write(string key, params object[] data) =>
        VNGC.Localization.Get(key, Array.ConvertAll(data, one => $"{one:0.#}"));
}
