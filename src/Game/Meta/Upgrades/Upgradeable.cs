using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>Something with levels that are bought one by one. Whoever upgrades it checks and pays the price first.</summary>
public interface IUpgradeable
{
    int Level { get; }
    Live<int> ReactiveLevel { get; }
    int MaxLevel { get; }
    bool IsMaxLevel { get; }

    /// <summary>Told after every upgrade, also one by 0 levels, and when a buff comes or goes.</summary>
    Observable<Unit> OnUpgrade { get; }

    /// <summary>The sum of all buffs as a fraction, and the hero of the last one.</summary>
    float PercentBuff { get; }
    string KeyHeroBuff { get; }

    /// <summary>What the next level costs.</summary>
    Price Price { get; }

    void SetBuff(float value, string keyHero);

    void RemoveBuff(float value);

    /// <summary>False when it is at its highest level already.</summary>
    bool Upgrade(int levelsCount);

    void SetLevel(int level);
}

/// <summary>An upgradeable with an entry in the balance table for each level.</summary>
public interface IUpgradeProperty
{
    UpgradePropertyLevelData? CurrentLevel { get; }
    UpgradePropertyLevelData? NextLevel { get; }

    UpgradePropertyLevelData? GetLevel(int level);
}

/// <param name="startLevel">As it was saved: a damaged one below 0 counts as 0.</param>
public abstract class BaseUpgradeable(int startLevel) : IUpgradeable
{
    readonly Subject<Unit> onUpgrade = new();

    public Live<int> ReactiveLevel { get; } = new(Math.Max(0, startLevel));
    public int Level => ReactiveLevel.Value;
    public abstract int MaxLevel { get; }
    public bool IsMaxLevel => Level >= MaxLevel;
    public int LevelsLeft => Math.Max(0, MaxLevel - Level);
    public Observable<Unit> OnUpgrade => onUpgrade;
    public float PercentBuff { get; private set; }
    public string KeyHeroBuff { get; private set; } = "";
    public Price Price { get; private set; } = new(CurrencyType.None, 0);

    public void SetBuff(float value, string keyHero) => Buff(value, keyHero);

    public void RemoveBuff(float value) => Buff(-value, "");

    public virtual bool Upgrade(int levelsCount)
    {
        if (levelsCount < 0)
            throw new ArgumentOutOfRangeException(null, "Amount of level upgrate can not be below zero!");
        if (levelsCount != 0 && IsMaxLevel)
            return false;
        // a level above the table is the player's own, and stays
        Change(Math.Min(Level + levelsCount, Math.Max(Level, MaxLevel)));
        return true;
    }

    public void SetLevel(int level) => Change(Math.Clamp(level, 0, MaxLevel));

    /// <summary>The price at the present level; null keeps the last one.</summary>
    protected abstract Price? FindPrice();

    protected void UpdatePrice() => Price = FindPrice() ?? Price;

    void Change(int level)
    {
        ReactiveLevel.Value = level;
        UpdatePrice();
        onUpgrade.OnNext(Unit.Default);
    }

    void Buff(float by, string keyHero)
    {
        KeyHeroBuff = keyHero;
        PercentBuff += by;
        onUpgrade.OnNext(Unit.Default);
    }
}

public abstract class BaseUpgradeProperty(CurrencyType currency, FormatType? formatType, int startLevel)
    : BaseUpgradeable(startLevel),
        IUpgradeProperty
{
    public CurrencyType Currency { get; set; } = currency;
    public FormatType? FormatType { get; set; } = formatType;

    /// <summary>A save may have a level that a shortened table no longer has: it then counts as the last one.</summary>
    public UpgradePropertyLevelData? CurrentLevel => GetLevel(Math.Min(Level, MaxLevel));
    public UpgradePropertyLevelData? NextLevel => GetLevel(Level + 1);

    public UpgradePropertyLevelData? GetLevel(int level) => level < 0 || level > MaxLevel ? null : GetLevelSafe(level);

    protected abstract UpgradePropertyLevelData? GetLevelSafe(int level);
}

/// <summary>A castle property as the player upgraded it for good.</summary>
public sealed class MetaUpgradeProperty : BaseUpgradeProperty
{
    readonly IReadOnlyList<UpgradePropertyLevelData> levels;

    public MetaUpgradeProperty(
        IReadOnlyList<UpgradePropertyLevelData> levels,
        CurrencyType currency,
        FormatType? formatType,
        int startLevel
    )
        : base(currency, formatType, startLevel)
    {
        this.levels = levels;
        UpdatePrice();
    }

    /// <summary>The enemy's castles gain nothing by it.</summary>
    public bool IsOwn { get; init; }

    /// <summary>As many levels as one step inside a battle is worth, from one to all.</summary>
    public int BattleStep
    {
        get;
        init => field = Math.Clamp(value, 1, levels.Count);
    } = 1;

    public override int MaxLevel => levels.Count - 1;

    protected override UpgradePropertyLevelData GetLevelSafe(int level) => levels[level];

    protected override Price? FindPrice() => CurrentLevel is { } level ? new(Currency, level.MetaPrice) : null;
}

/// <summary>
/// The same property raised further inside one battle. Its steps cost as much whatever the permanent level: the first
/// one the battle price of entry 0.
/// </summary>
public sealed class BattleUpgradeProperty : BaseUpgradeProperty
{
    readonly MetaUpgradeProperty property;

    public BattleUpgradeProperty(
        MetaUpgradeProperty property,
        CurrencyType currency,
        FormatType? formatType,
        int startLevel
    )
        : base(currency, formatType, startLevel)
    {
        this.property = property;
        UpdatePrice();
    }

    public override int MaxLevel => (property.LevelsLeft + property.BattleStep - 1) / property.BattleStep;

    /// <inheritdoc cref="MetaUpgradeProperty.IsOwn"/>
    public bool IsOwn => property.IsOwn;

    /// <summary>What it is worth without any upgrade.</summary>
    public float FirstValue => property.GetLevel(0).Needed().Value;

    protected override UpgradePropertyLevelData? GetLevelSafe(int level) => property.GetLevel(GetLastingLevel(level));

    protected override Price? FindPrice() =>
        property.GetLevel(Level) is { } level ? new(Currency, level.BattlePrice) : null;

    /// <summary>The level that lasts and would be as good as a step.</summary>
    int GetLastingLevel(int level) => Math.Min(property.Level + level * property.BattleStep, property.MaxLevel);
}

/// <summary>A category of castle properties: each level opens one more group of them.</summary>
public sealed class PropertyUpgradeCategory : BaseUpgradeable
{
    readonly IReadOnlyList<int> prices;

    public PropertyUpgradeCategory(IReadOnlyList<int> prices, int groupsCount, CurrencyType currency, int startLevel)
        : base(startLevel)
    {
        this.prices = prices;
        Currency = currency;
        MaxLevel = Math.Clamp(groupsCount - 1, 0, prices.Count);
        UpdatePrice();
    }

    public CurrencyType Currency { get; }
    public override int MaxLevel { get; }

    protected override Price? FindPrice() => IsMaxLevel ? null : new(Currency, prices[Level]);
}
