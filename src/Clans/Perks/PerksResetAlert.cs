using Vendral.Clans.Core;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Perks;

/// <summary>Asks whether a clan shall give up its perks for the points that they have cost.</summary>
/// <param name="upgradesText">How many perks these are, and which.</param>
/// <param name="price">In crystals, as it is to be read.</param>
public sealed class PerksResetAlert(long pointsCount, string upgradesText, string price, Block clickHandler) : Alert
{
    public long PointsCount => pointsCount;
    public string UpgradesText => upgradesText;
    public string Price => price;
    public Block ClickHandler => clickHandler;
}

public sealed class PerksResetAlertController : FadingAlertController<PerksResetAlert>
{
    readonly Label upgradeText = null!;
    readonly Label pointsText = null!;
    readonly PriceView confirmButton = null!;
    readonly SpritePackView perkPointsImage = null!;

    protected override void UpdateView(PerksResetAlert alert)
    {
        upgradeText.Text = alert.UpgradesText;
        pointsText.Text = $"+{alert.PointsCount}";
        perkPointsImage.SetSpritePack(ClanCore.Current.Configuration.PerksConfig.PointPack);
        confirmButton.Show(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack.SmallIcon, alert.Price);
        confirmButton.Node.Need<Button>().Clicked += () => Answer(asked => asked.ClickHandler());
    }

    protected override void ProcessClose() => Hide();
}
