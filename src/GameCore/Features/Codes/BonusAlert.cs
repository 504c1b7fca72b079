/*
 * Holds the two alerts that answer a code: one shows the granted awards, the other only asks for a
 * confirmation. AwardAlertController matches the granted data against the awards in the alerts
 * config and builds a BaseAwardObject for each match, which draws itself in SetData. In both
 * controllers the button leads to ProcessClose, which hides the alert.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Codes;

/// <summary>Shows what a code has granted.</summary>
public sealed class BonusAlert(BonusAlertContent content) : Alert
{
    /// <summary>The code of a launch link is answered at any moment.</summary>
    public override AlertKinds Kind => AlertKinds.News;

    public BonusAlertContent Content => content;
}

public readonly record struct BonusAlertContent(RewardDataContainer DataContainer, bool HasOtherStuff);

public sealed class AwardAlertController : FadingAlertController<BonusAlert>
{
    readonly AddressableSpriteView backgroundView = null!;
    readonly Node awardsRoot = null!;
    readonly Button takeButton = null!;

    protected override void Created()
    {
        base.Created();
        takeButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(BonusAlert alert)
    {
        var config = VNGC.Features.Alerts().Config.AwardsConfig;
        backgroundView.SetSprite(config.BackgroundImage);
        // The config decides which awards appear and in what order. With A, B and C listed and
        // data for A and C, two objects are built; granted data under an unlisted id is not shown.
        foreach (var award in config.AwardsDataList)
            if (alert.Content.DataContainer.GetAdditionalData(award.Id) is { } granted)
                Templates.Build<BaseAwardObject>(award.Template, awardsRoot).SetData(award.Id, granted);
    }

    /// <summary>
    /// Left empty so that a back press does not dismiss the awards; the take button does.
    /// </summary>
    protected override void ProcessBackPress() { }

    protected override void ProcessClose() => Hide();
}

/// <summary>The game's picture of one reward of a code.</summary>
public abstract class BaseAwardObject : Component
{
    public abstract void SetData(string id, RewardAdditionalData data);
}

/// <summary>A code takes effect at the next start.</summary>
public sealed class BonusRestartAlert : Alert;

public sealed class BonusRestartAlertController : FadingAlertController<BonusRestartAlert>
{
    readonly Button okButton = null!;

    protected override void Created()
    {
        base.Created();
        okButton.Clicked += ProcessClose;
    }

    protected override void ProcessClose() => Hide();
}
