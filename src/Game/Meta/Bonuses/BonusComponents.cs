using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.Meta.Bonuses;

// What the entities of global bonuses carry.

public readonly record struct GBonusContainer(GBonusInfo Bonus, LevelRunner Runner) : IPerkContainer
{
    public string Id => Bonus.Id;
}

public readonly record struct BonusViewValuesModel(IBonusValuesViewModel ViewModel);

/// <summary>Alone on an entity: a screen that lists the bonuses.</summary>
public readonly record struct CanvasGBonusReference(IGBonusCanvas GBonusCanvas);

/// <summary>The level whose rewards apply.</summary>
public readonly record struct GBonusLevel(int CurrentLevel) : IPerkLevel;

public readonly record struct GBonusNextLevel(int NextLevel);

/// <summary>The percentages that the bonus adds.</summary>
public struct GBonusUpgradeValues
{
    public Dictionary<CurrencyType, int>? Currency;
    public Dictionary<UnitPropertyKey, float>? UnitPropertyValues;
}

/// <summary>It waits for this payment.</summary>
public readonly record struct BonusPay(Price Price);

/// <summary>For one frame: the player wants to make it.</summary>
public struct TryBonusPayTag;

/// <summary>Alone on an entity: the player has watched an advertisement for a bonus.</summary>
public struct AdsEventSuccessTag;

/// <summary>The same news on each bonus that does not run, for one frame.</summary>
public struct AdsEventSuccessOneFrameTag;

/// <summary>It is closed, and offered in the list.</summary>
public struct GBonusPrepareConditionTag;

public struct GBonusOpenTag;

/// <summary>An open one has either this or the next.</summary>
public struct GBonusRewardApplyTag;

public struct GBonusRewardNotApplyTag;

public struct GBonusLevelMaxTag;

/// <summary>It has a new level, and nobody was told yet.</summary>
public struct GBonusUpgradeEventTag;

public struct GBonusCreateTriggersTag;

/// <summary>Its timer runs.</summary>
public struct BonusProcessTag;

/// <summary>It is closed at the beginning of the next pass.</summary>
public struct GBonusAllCancelTag;
