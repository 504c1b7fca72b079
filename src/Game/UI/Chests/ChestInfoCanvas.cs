using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Chests;

/// <summary>What chests of a tier hold: their currencies, and for each rarity how likely it is and how many cards come.</summary>
public sealed class ChestInfoCanvas : WindowCanvas
{
    readonly Label chestName = null!;
    readonly Image chestImage = null!;
    readonly Node content = null!;
    readonly Node rowTemplate = null!;

    public override async Task Init()
    {
        await base.Init();
        var tier = router.GetRoutArgData<ChestReward>(RoutArgKeys.Alerts.ChestInfoAlert.chestTier).Needed().Tier;
        var chest = DI.Need<ChestsConfig>().GetChestData(tier, 0);
        chestName.Localize(chest.TitleKey, Modificator.ToUpper);
        chestImage.Sprite = ChestIcons.Get(tier);
        foreach (var row in content.Children.ToList())
            row.Destroy();
        var wallet = DI.Need<MetaCurrencyManager>();
        foreach (var reward in chest.Rewards)
            if (reward is CurrencyReward money)
                NewRow().Init(money.Currency, money.Amount);
            else if (reward is SoftCurrencyReward gold)
                NewRow().Init(CurrencyType.Soft, wallet.GetSoftValueByHard(gold.HardCoefficient, gold.Amount, -1));
        float total = chest.RarityDescriptions.Sum(r => r.Weight);
        foreach (var rarity in chest.RarityDescriptions)
            NewRow().Init(rarity, (int)MathF.Round(rarity.Weight / total * 100));
    }

    ChestInfoCardController NewRow() => rowTemplate.Copy(content).Need<ChestInfoCardController>();
}

/// <summary>One row of it.</summary>
public sealed class ChestInfoCardController : Component
{
    readonly AddressableSpriteView currencyIcon = null!;
    readonly Panel cardIcon = null!;
    readonly Label title = null!;
    readonly Label chanceText = null!;
    readonly Label amountText = null!;

    public void Init(CurrencyType type, double amount)
    {
        var view = UiConfig.Current.CurrenciesConfig.GetCurrencyView(type).Needed();
        cardIcon.Node.Active = false;
        currencyIcon.SetSprite(view.Icon);
        title.Text = view.Name;
        amountText.Text = AmountUtils.ToPrettyString(amount);
    }

    public void Init(RarityDescription description, int chance)
    {
        var look = UiConfig.Current.RarityViewConfig.GetRarityViewItem(description.Rarity).Needed();
        cardIcon.Style = Styles.Get(look.CardBack);
        title.Localize(look.NameKey);
        chanceText.Text = $"{chance}%";
        var (least, most) = (description.MinCards, description.MaxCard - 1);
        amountText.Text = most > least ? $"{least}-{most}" : $"{least}";
    }
}
