using Vendral.Game.Data;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Chests;

/// <summary>
/// What chests of a tier hold: their currencies, and for each rarity how many heroes are sure, how likely the surprise
/// card is one, and how many cards come of each.
/// </summary>
public sealed class ChestInfoCanvas : WindowCanvas
{
    readonly Label chestName = null!;
    readonly Image chestImage = null!;
    readonly Node content = null!;
    readonly Node rowTemplate = null!;

    /// <summary>Only where a surprise is in it.</summary>
    readonly Node chanceNote = null!;

    public override async Task Init()
    {
        await base.Init();
        var tier = router.GetRoutArgData<ChestReward>(RoutArgKeys.Alerts.ChestInfoAlert.chestTier).Needed().Tier;
        var chest = DI.Need<ChestsConfig>().GetChestData(tier, 0);
        chestName.Localize(chest.TitleKey);
        chestImage.Sprite = ChestIcons.Get(tier);
        foreach (var row in content.Children.ToList())
            row.Destroy();
        foreach (var reward in chest.Rewards.Where(r => r is CurrencyReward or SoftCurrencyReward))
            NewRow().Init(RewardLook.Of(reward.Needed()));
        chanceNote.Active = chest.CardSlots.Contains(RaritySlot.AnyRarity);
        float total = chest.RarityDescriptions.Sum(r => r.Weight);
        foreach (var rarity in chest.RarityDescriptions)
        {
            var sure = chest.CardSlots.Count(slot => slot == rarity.Rarity);
            var chance = chanceNote.Active ? (int)MathF.Round(rarity.Weight / total * 100) : 0;
            if (sure + chance > 0)
                NewRow().Init(rarity, sure, chance);
        }
    }

    ChestInfoCardController NewRow() => rowTemplate.Copy(content).Need<ChestInfoCardController>();
}

/// <summary>One row of it.</summary>
public sealed class ChestInfoCardController : Component
{
    readonly AddressableSpriteView currencyIcon = null!;
    readonly Panel cardIcon = null!;
    readonly Label title = null!;
    readonly Label sureText = null!;
    readonly Label chanceText = null!;
    readonly Label amountText = null!;

    public void Init(RewardLook money)
    {
        cardIcon.Node.Active = false;
        currencyIcon.SetSprite(money.Icon);
        title.Text = money.Name;
        amountText.Text = money.Amount;
    }

    public void Init(RarityDescription description, int sure, int chance)
    {
        var look = UiConfig.Current.RarityViewConfig.GetRarityViewItem(description.Rarity).Needed();
        cardIcon.Style = Styles.Get(look.CardBack);
        title.Localize(look.NameKey);
        sureText.Text = sure > 0 ? $"{sure}" : "";
        chanceText.Text = chance > 0 ? AmountUtils.ToPercentString($"{chance}") : "";
        var (least, most) = (description.MinCards, description.MaxCard - 1);
        amountText.Text = most > least ? $"{least}-{most}" : $"{least}";
    }
}
