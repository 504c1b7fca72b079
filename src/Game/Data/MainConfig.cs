using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>What crystals are worth, and other settings of the whole game.</summary>
public sealed class MainConfig : Config<MainConfig>, IPurchaseConfirmation
{
    [JsonPropertyName("product")]
    public string ProductName { get; set; } = "";
    public string Version { get; set; } = "";

    [JsonPropertyName("debug")]
    public bool DebugMode { get; set; }
    public int BattleBodyLiveTime { get; set; }

    /// <summary>Milliseconds that a fallen castle stays.</summary>
    public int BattleBodyCastleLiveTime { get; set; }
    public List<BattlePassTrigger> BattlePassTriggers { get; set; } = [];

    /// <summary>What a win gives to every pass that runs.</summary>
    public int BattlePassWinPoints { get; set; }

    /// <summary>What a season pass gets instead for a battle of its own.</summary>
    public int BattlePassSeasonWinPoints { get; set; }

    /// <summary>Gold for a crystal at each location.</summary>
    [JsonPropertyName("currency_rate")]
    public List<CurrencyRate> CurrencyRates { get; set; } = [];

    [JsonPropertyName("crystals_to_gold_coeffs")]
    public List<CrystalsToGoldCoefficient> CrystalsToGoldCoefficients { get; set; } = [];
    public CrystalsPaidPropertyUpgrade CrystalsPaidPropertyUpgrade { get; set; } = new();
    public bool PurchaseConfirmationEnabled { get; set; }
    public DearPrice? PurchaseConfirmationFrom { get; set; }

    /// <summary>An offer that the player's purse does not hold opens only when he clicks its sign.</summary>
    public bool OffersGreetWhoCanPay { get; set; }
}

/// <summary>Passing the location starts the battle pass.</summary>
public sealed class BattlePassTrigger
{
    public int BattlePassId { get; set; }
    public int TriggerLocationIndex { get; set; }
}

public sealed class CurrencyRate
{
    public int LocationIndex { get; set; }
    public int GoldRate { get; set; }
}

public sealed class CrystalsToGoldCoefficient
{
    public TypeOfCrystalsCoefficient Type { get; set; }

    [JsonPropertyName("coef")]
    public float Coefficient { get; set; }
}

/// <summary>Now and then some levels of a castle property are offered for crystals.</summary>
public sealed class CrystalsPaidPropertyUpgrade
{
    /// <summary>Battles before an upgrade for gold may open the offer, with this chance.</summary>
    public int AfterBattleCount { get; set; }
    public float Chance { get; set; }
    public int UpgradeLevelMin { get; set; }

    /// <summary>One more than the most levels.</summary>
    public int UpgradeLevelMax { get; set; }

    /// <summary>Battles until the offer lapses.</summary>
    public int Duration { get; set; }
}

public sealed class ManaConfig : Config<ManaConfig>
{
    [JsonPropertyName("mana_upgrade")]
    public List<ManaUpgradeLevel> ManaUpgradeLevels { get; set; } = [];
}

/// <summary>The mana of both sides of a battle at the player's mana level.</summary>
public sealed class ManaUpgradeLevel
{
    public int Id { get; set; }
    public int Capacity { get; set; }

    /// <summary>Mana a second.</summary>
    public float RegenCount { get; set; }

    /// <summary>Gold to reach this level.</summary>
    public float Price { get; set; }
}
