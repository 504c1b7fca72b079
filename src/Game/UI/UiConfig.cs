using Vendral.Game.Data;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI;

/// <summary>What the things of the game look like in its screens.</summary>
public sealed class UiConfig : BaseConfig
{
    /// <summary>That of the running game.</summary>
    public static UiConfig Current => DI.Need<IConfigsProvider>().GetConfig<UiConfig>().Needed();

    public PropertyTabsConfig TabsConfig { get; init; } = new();
    public CurrenciesViewConfig CurrenciesConfig { get; init; } = new();
    public Shop.ShopConfig ShopConfig { get; init; } = new();
    public RewardViewConfig RewardViewConfig { get; init; } = new();
    public BattleTempRewardConfig BattleRewardConfig { get; init; } = new();
    public EndBattleScreenConfig EndBattleScreenConfig { get; init; } = new();
    public WaveContainerConfig WaveContainerConfig { get; init; } = new();
    public RarityViewConfig RarityViewConfig { get; init; } = new();
}

public sealed class RarityViewConfig
{
    public IReadOnlyList<RarityViewItem> RarityViewItems { get; init; } = [];

    public RarityViewItem? GetRarityViewItem(RaritySlot rarity) =>
        RarityViewItems.FirstOrDefault(r => r.Rarity == rarity);

    /// <summary>The look of a card that has no rarity.</summary>
    public RarityViewItem? GetCloseRarityViewItem() => GetRarityViewItem(RaritySlot.AnyRarity);
}

/// <summary>The styles of the cards of one rarity, by their names.</summary>
public sealed class RarityViewItem
{
    public RaritySlot Rarity { get; init; }
    public string CardBack { get; init; } = "";

    /// <summary>The frame behind the figure, and what lies over it.</summary>
    public string CardFront { get; init; } = "";
    public string CardTrim { get; init; } = "card.front";

    public string NameKey => $"RARITY_{Rarity.ToString().ToUpperInvariant()}";
}

public sealed class PropertyTabsConfig
{
    public int FirstActiveTab { get; init; }
    public IReadOnlyList<PropertyTabViewConfig> Tabs { get; init; } = [];
}

/// <summary>The tab of one category of the castle's properties.</summary>
public sealed class PropertyTabViewConfig : ScriptableEntity
{
    readonly AddressableSprite icon = new("");

    /// <summary>As statistics call it.</summary>
    public string Name { get; init; } = "";
    public AddressableSprite Icon => icon.TransientInstance;
    public LocalizeKey NameKey { get; init; } = new();
    public LocalizeKey DescriptionKey { get; init; } = new();
    public UnitPropertyCategoryKey CategoryKey { get; init; } = new();
}

public sealed class CurrenciesViewConfig
{
    public IReadOnlyList<CurrencyView> Currencies { get; init; } = [];

    public CurrencyView? GetCurrencyView(CurrencyType type) => Currencies.FirstOrDefault(c => c.Type == type);
}

public sealed class CurrencyView : ScriptableEntity
{
    readonly LocalizeKey name = new();
    readonly AddressableSprite icon = new("");

    public CurrencyType Type { get; init; }

    /// <summary>Whose frame it has on a card.</summary>
    public RaritySlot Rarity { get; init; } = RaritySlot.AnyRarity;
    public AddressableSprite Icon => icon.TransientInstance;

    /// <summary>Says what it is good for.</summary>
    public LocalizeKey? Description { get; init; }

    /// <summary>The title where it has no name in the texts.</summary>
    public string Name => name.ToString() is { Length: > 0 } key ? VNGC.Localization.Get(key) : Title;
}
