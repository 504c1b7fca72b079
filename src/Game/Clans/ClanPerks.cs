using Vendral.Clans.Core;
using Vendral.Clans.Perks;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Clans;

/// <summary>What the perks of the player's clan add to what he earns. Found in the root "core".</summary>
public sealed class ClanPerks
{
    readonly PerksStorage? storage = VNGC.Features.Clans()?.Core.State.PerksStorage;
    readonly IReadOnlyList<ClanPerk> perks = DI.Need<IConfigsProvider>().GetConfig<ClanPerksConfig>().Needed().Perks;

    /// <summary>By currency: less than one piece, kept for the next earnings.</summary>
    readonly Dictionary<CurrencyType, double> rests = [];

    public ClanPerks() => storage?.PerkCache = new([.. perks.Select(perk => perk.ToData())]);

    /// <summary>As a fraction.</summary>
    public float PercentOf(ClanPerkGain gain) =>
        storage == null
            ? 0
            : perks.Where(perk => perk.Gain == gain).Sum(perk => perk.PercentAt(storage.LevelOf(perk.Id).Level)) / 100;

    /// <summary>In whole pieces, on top of what was earned in a battle. Small earnings add up until they bring one.</summary>
    public int TakeShare(CurrencyType type, double earned)
    {
        var percent = type switch
        {
            CurrencyType.Soft => PercentOf(ClanPerkGain.BattleGold),
            CurrencyType.Battle => PercentOf(ClanPerkGain.Iron),
            _ => 0,
        };
        if (percent <= 0)
            return 0;
        var due = rests.GetValueOrDefault(type) + earned * percent;
        var whole = (int)due;
        rests[type] = due - whole;
        return whole;
    }
}

public enum ClanPerkGain
{
    BattleGold,
    Iron,
    MineGold,
}

public sealed class ClanPerksConfig : BaseConfig
{
    public ClanPerk[] Perks { get; init; } = [];
}

/// <summary>Level n costs n points, as the server says, too.</summary>
public sealed class ClanPerk : IClanPerkLevelDataProvider, IClanPerkDescriptionProvider
{
    public long Id { get; init; }
    public ClanPerkGain Gain { get; init; }

    /// <summary>For each level.</summary>
    public float Percent { get; init; }
    public LocalizeKey NameKey { get; init; } = new();

    /// <summary>Says what the upgrade will bring, as long as the clan has no level of it.</summary>
    public LocalizeKey PromiseKey { get; init; } = new();

    /// <summary>With {0} for the percentage.</summary>
    public LocalizeKey BonusKey { get; init; } = new();

    public string Description => VNGC.Localization.Get(NameKey);

    public PerkData ToData() => new(Id, this, this, "ui/clans/perks/Icon", "CLAN_PERK_NEW");

    public float PercentAt(int level) => level * Percent;

    public double GetLevelUpPrice(int targetLevel) => targetLevel;

    public long GetTotalPointsToLevel(int targetLevel) => targetLevel * (targetLevel + 1L) / 2;

    public string GetLevelBonus(int level) =>
        level > 0
            ? VNGC.Localization.Get(BonusKey, [AmountUtils.ToPlainString(PercentAt(level))])
            : VNGC.Localization.Get(PromiseKey);
}
