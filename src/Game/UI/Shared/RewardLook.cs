using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shared;

/// <summary>What a reward looks like: an icon or a unit, the frame of a rarity, and its words in the player's language.</summary>
public sealed record RewardLook(string Name, string Amount, RaritySlot Rarity)
{
    public AddressableSprite? Icon { get; init; }

    /// <summary>The text that says what it is good for, if there is one.</summary>
    public LocalizeKey? DescriptionKey { get; init; }

    /// <summary>Stands in place of the icon.</summary>
    public HeroCard? Card { get; init; }

    /// <summary>The cards raise a tower's stars.</summary>
    public bool HasStar { get; init; }
    public CurrencyType Currency { get; init; } = CurrencyType.None;

    /// <summary>An empty card, for what only a newer version of the game has.</summary>
    public static RewardLook Unknown => new("", "", RaritySlot.Common);

    static UiConfig Looks => UiConfig.Current;

    public static RewardLook Of(BaseReward reward) =>
        reward switch
        {
            CurrencyReward money => Of(money.Currency, money.Amount),
            SoftCurrencyReward gold => Of(
                CurrencyType.Soft,
                DI.Need<MetaCurrencyManager>().GetSoftValueByHard(gold.HardCoefficient, gold.Amount, -1)
            ),
            CurrencyRandomReward some => Of(some.CurrencyType, 0) with { Amount = $"{some.Min}-{some.Max}" },
            HeroReward hero => OfCards(hero.HeroKey, hero.CardsAmount),
            BuildingReward tower => OfCards(tower.BuildingKey, tower.CardsAmount) with { HasStar = true },
            RandomCardReward cards => OfRandomCards(cards),
            ChestReward chest => OfChest(chest.Tier),
            BattleSpeedReward speed => FromTable(RewardType.BattleSpeed, DateUtils.SecondsToHHMMSS(speed.Amount)),
            BattlePassExperienceReward points => FromTable(RewardType.BattlePassExperience, $"{points.Amount}"),
            PropertyUpgradeReward levels => FromTable(RewardType.PropertiesUpgrade, $"+{levels.UpgradeCount}"),
            CategoryUpgradeReward => FromTable(RewardType.CategoryUpgrade, "+1"),
            _ => Forgotten(reward.RewardType),
        };

    public static RewardLook Of(CurrencyType currency, double amount)
    {
        if (Looks.CurrenciesConfig.GetCurrencyView(currency) is not { } view)
            return Unknown;
        return new(view.Name, AmountUtils.ToPrettyString(amount), view.Rarity)
        {
            Icon = view.Icon,
            DescriptionKey = view.Description,
            Currency = currency,
        };
    }

    public static RewardLook Of(HeroCard card, double amount) =>
        new(Text(card.Description.TitleKey), Times(amount), card.Rarity) { Card = card };

    public static string Times(double amount) => AmountUtils.ToTimesString(AmountUtils.ToPrettyString(amount));

    static RewardLook OfCards(string key, double amount) => HeroCard.Find(key) is { } card ? Of(card, amount) : Unknown;

    static RewardLook OfChest(int tier) =>
        FromTable(RewardType.Chest, Times(1)) with
        {
            Name = Text(DI.Need<ChestsConfig>().GetChestData(tier, 0).TitleKey),
            Icon = new DirectReferenceSprite(ChestIcons.Get(tier)),
        };

    static RewardLook OfRandomCards(RandomCardReward cards)
    {
        var look = FromTable(RewardType.RandomCard, Times(cards.CardsAmount), isMany: cards.CardsAmount > 1);
        if (cards.Rarity == RaritySlot.AnyRarity)
            return look;
        var rarity = Looks.RarityViewConfig.GetRarityViewItem(cards.Rarity).Needed();
        return look with { Name = Text(rarity.NameKey), Rarity = cards.Rarity };
    }

    static RewardLook FromTable(RewardType type, string amount, bool isMany = false)
    {
        if (Looks.RewardViewConfig.GetReward(type) is not { } row)
            return Forgotten(type) with { Amount = amount };
        return new(Text(row.Name), amount, row.Rarity)
        {
            Icon = isMany ? row.MultipleIcon : row.Icon,
            DescriptionKey = row.Description,
        };
    }

    /// <summary>For a kind that this version has, though nobody has said what it looks like.</summary>
    static RewardLook Forgotten(RewardType type)
    {
        DebugUtils.Error(nameof(RewardLook), $"Nothing shows rewards of the kind {type}.");
        return Unknown;
    }

    static string Text(string? key) => VNGC.Localization.Get(key.Needed());
}
