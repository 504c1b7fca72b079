using System.Globalization;
using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The tab of a category, with a badge for what can be bought there. Its owner says which one is chosen.</summary>
public sealed class SelectTabButton : UIButton
{
    readonly AddressableSpriteView icon = null!;
    readonly Label? title;
    readonly Node counterContainer = null!;
    readonly Label counterText = null!;
    bool isSelected;

    public PropertyTabViewConfig Config { get; private set; } = null!;

    protected override bool IsSelected => isSelected;

    public void Init(PropertyTabViewConfig tabConfig, TipsAnimationContainer? tipsContainer)
    {
        Config = tabConfig;
        Node.Name = tabConfig.Name;
        icon.SetSprite(tabConfig.Icon);
        title?.Localize(tabConfig.NameKey!);
        Own(OnClick.Subscribe(_ => tipsContainer?.ShowUITips(VNGC.Localization.Get(Config.NameKey!), icon.Node, true)));
    }

    public void SwitchState(bool isSelected)
    {
        this.isSelected = isSelected;
        Refresh();
    }

    public void SetCounter(int value)
    {
        counterText.Text = value.ToString(CultureInfo.InvariantCulture);
        counterContainer.Active = value > 0;
    }
}

/// <summary>The heading over the rows of a category.</summary>
public sealed class PropContainer : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Label? titleText;
    readonly Label? descriptionText;

    public void SetData(PropertyTabViewConfig tabConfig)
    {
        icon.SetSprite(tabConfig.Icon);
        titleText?.Localize(tabConfig.NameKey!);
        descriptionText?.Localize(tabConfig.DescriptionKey!);
    }
}
