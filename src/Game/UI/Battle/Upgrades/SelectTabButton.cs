using System.Globalization;
using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The tab of a category, with a badge for what can be bought there. Its owner says which one is chosen.</summary>
public sealed class SelectTabButton : UIButton, ITutorialTarget
{
    readonly AddressableSpriteView icon = null!;
    readonly Label? title;
    readonly Node counterContainer = null!;
    readonly Label counterText = null!;
    bool isSelected;

    public int TabIndex { get; set; }
    public PropertyTabViewConfig Config { get; private set; } = null!;

    protected override bool IsSelected => isSelected;

    public void Init(int tabIndex, PropertyTabViewConfig tabConfig, TipsAnimationContainer? tipsContainer)
    {
        (TabIndex, Config) = (tabIndex, tabConfig);
        Node.Name = tabConfig.Name;
        icon.SetSprite(tabConfig.Icon);
        title?.Localize(tabConfig.NameKey);
        Own(OnClick.Subscribe(_ => tipsContainer?.ShowUITips(VNGC.Localization.Get(Config.NameKey), icon.Node, true)));
    }

    /// <summary>Logs its clicks for as long as its owner's screen is open.</summary>
    public void Subscribe(CompositeDisposable disp) =>
        OnClick.Subscribe(_ => DebugUtils.LogMsg(this, $"Subscribe OpenTab {TabIndex}")).AddTo(disp);

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => this;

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
        SetIcon(tabConfig.Icon);
        SetText(VNGC.Localization.Get(tabConfig.NameKey));
        Explain(tabConfig.DescriptionKey);
    }

    public void Explain(LocalizeKey description) => descriptionText?.Localize(description);

    public void SetText(string text) => titleText?.Text = text;

    public void SetIcon(AddressableSprite? asset) => SetSprite(asset, icon);

    public void SetSprite(AddressableSprite? asset, AddressableSpriteView image) => image.SetSprite(asset);
}
