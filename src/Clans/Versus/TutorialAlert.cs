using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>Its pages stand side by side.</summary>
public sealed class VersusEventTutorialAlertController : FadingAlertController<VersusEventTutorialAlert>
{
    readonly Node elementTemplate = null!;
    readonly Node elementsRoot = null!;
    readonly Button okButton = null!;

    protected override void UpdateView(VersusEventTutorialAlert alert)
    {
        elementsRoot.Fill(
            VersusEventViewConfig.Current.TutorialElements,
            elementTemplate,
            (node, page) => node.Need<VersusEventTutorialElementController>().SetData(page)
        );
        okButton.Clicked += ProcessClose;
    }

    protected override void ProcessShow()
    {
        base.ProcessShow();
        VersusEvent.Current.Needed().State.VersusEventShowed = true;
    }

    protected override void ProcessClose() => Hide();
}

public sealed class VersusEventTutorialElementController : Component
{
    readonly AddressableSpriteView iconView = null!;
    readonly Label header = null!;
    readonly Label description = null!;

    public void SetData(VersusEventTutorialViewElementConfig page)
    {
        iconView.SetSprite(page.Icon);
        header.Localize(page.HeaderLocalizationKey);
        description.Localize(page.DescriptionLocalizationKey);
    }
}
