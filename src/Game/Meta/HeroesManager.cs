using Vendral.Game.App.State;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta;

/// <summary>The player's cards: what they can at each level, and the deck.</summary>
public sealed class HeroesManager
{
    static readonly string[] startDeck =
    [
        "087d78d063914b02a920b2b58bf18e39",
        "087d78d063914b02a920b2b58bf18e39",
        "ba064f9b84b74fc292378b160bd65b56",
        "ba064f9b84b74fc292378b160bd65b56",
        "1006896564c24aa3906b0b9b84fd2dd6",
        "1006896564c24aa3906b0b9b84fd2dd6",
        "06a7441b3db3412db8dd630311382b79",
        "d429821a4a7d456398a8be7c574151e0",
    ];

    public HeroesManager(GameState state)
    {
        (HeroesState, SlotState) = (state.HeroesState, state.SlotsState);
        DI.Add(this, "core");
    }

    public HeroesState HeroesState { get; }
    public SlotsState SlotState { get; }

    /// <summary>Fills the deck, unless the player ever changed it.</summary>
    public void SetStartHeroes()
    {
        if (SlotState.IsFirstOpenAfterUpdate)
            return;
        foreach (var (hero, slot) in startDeck.Zip(SlotState.HeroesSlots))
            SlotState.AddHeroInSlot(hero, slot.SlotId);
    }

    public HeroSaveData? GetSaveData(string key) => HeroesState.GetSaveData(key);

    /// <summary>A stat at the level that the player's card has; 0 when he has no such card.</summary>
    /// <param name="statKey">One of <see cref="StatKeys"/>.</param>
    public float GetStatValue(string key, string statKey) =>
        GetSaveData(key) is { } hero ? GetStatValue(key, statKey, hero.Level, true) : 0;

    /// <summary>A stat at a level; 0 when the card has none.</summary>
    /// <param name="isByType">The stat is named by its type, else by its property.</param>
    public float GetStatValue(string key, string statKey, int level, bool isByType)
    {
        var changes = Changes(key);
        for (var i = changes.Count - 1; i >= 0; i--)
            if (changes[i].Level <= level)
                foreach (var stat in changes[i].Stats)
                    if (isByType ? stat.Type == statKey : stat.Key == statKey)
                        return stat.BaseValue;
        return 0;
    }

    /// <summary>All stats of a level.</summary>
    /// <param name="level">0 for that of the player's card.</param>
    public Dictionary<UnitPropertyKey, float> GetStats(string key, int level)
    {
        if (level == 0)
            level = GetSaveData(key)?.Level ?? 0;
        var stats = Changes(key).FindLast(c => c.Level <= level)?.Stats ?? [];
        return stats.ToDictionary(s => s.Key, s => s.BaseValue);
    }

    List<FlatStatData> Changes(string key) => HeroesState.GetUpgradeData(key)?.StatsUpgradeData.FlatStatChanges ?? [];
}
