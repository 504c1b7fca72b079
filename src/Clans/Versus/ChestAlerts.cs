using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>
/// Opens one chest before the player. What he takes is his already; here it only flies to its counters, and the panel from
/// which he took it closes.
/// </summary>
public sealed class VersusEventChestAlertController : FadingAlertController<VersusEventChestAlert>
{
    readonly AddressableSpriteView backgroundView = null!;
    readonly VersusEventChestViewController chestView = null!;
    readonly Label placeText = null!;
    readonly Node awardsRoot = null!;
    readonly Button okButton = null!;

    IEnumerable<VersusEventBaseAwardObject> Awards => awardsRoot.Below<VersusEventBaseAwardObject>();

    protected override void UpdateView(VersusEventChestAlert alert)
    {
        backgroundView.SetSprite(VersusEventViewConfig.Current.BackgroundsConfig.ChestBackground);
        chestView.Initialize(alert.Place);
        placeText.Localize("VNGC_CLAN_VERSUS_PLACE", data: $"{alert.Place}");
        okButton.Node.Below<Label>().Single().Localize(alert.IsRewardInfo ? "CLANS_VERSUS_OK" : "CLANS_VERSUS_TAKE");
        foreach (var reward in alert.ChestEntity.Rewards)
            VersusEventViewConfig
                .Current.AwardsConfig.Build<VersusEventBaseAwardObject>(reward.Type, awardsRoot)
                .SetData(reward);
        okButton.Clicked += ProcessClose;
    }

    protected override void ProcessClose() =>
        Answer(alert =>
        {
            if (alert.IsRewardInfo)
                return;
            alert.GetBlock.SafeInvoke();
            // first, so that they fly to counters that stay
            VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.CloseCurrentPanel();
            foreach (var award in Awards)
                award.Fly();
        });
}

/// <summary>A click on a chest shows what is in it.</summary>
public sealed class VersusEventChestsAlertController : FadingAlertController<VersusEventChestsAlert>
{
    readonly AddressableSpriteView background = null!;
    readonly Node chestTemplate = null!;
    readonly Node chestsRoot = null!;
    readonly Button okButton = null!;

    protected override void UpdateView(VersusEventChestsAlert alert)
    {
        background.SetSprite(VersusEventViewConfig.Current.BackgroundsConfig.ChestsBackground);
        chestsRoot.Fill(
            Enumerable.Range(1, VersusEventViewConfig.Current.Chests.Count),
            chestTemplate,
            (node, place) =>
            {
                node.Name = $"chest_{place}";
                node.Below<VersusEventChestViewController>().Single().Initialize(place);
                node.Below<Label>().Single().Localize("VNGC_CLAN_VERSUS_PLACE", data: $"{place}");
                node.Need<Button>().Clicked += () => Open(place);
            }
        );
        okButton.Clicked += ProcessClose;
    }

    protected override void ProcessClose() => Hide();

    void Open(int place) =>
        Alerts?.AddForegroundAlert(
            new VersusEventChestAlert(place, VersusEvent.Current.Needed().GameModule.GetChestByPlace(place))
        );
}

/// <summary>The picture of the chest of one place.</summary>
public sealed class VersusEventChestViewController : Component
{
    public void Initialize(int place) =>
        Node.Need<AddressableSpriteView>().SetSprite(VersusEventViewConfig.Current.ChestOf(place));
}

/// <summary>One thing in a chest; the game knows how it looks.</summary>
public abstract class VersusEventBaseAwardObject : Component
{
    public abstract void SetData(IVersusEventRewardConfig reward);

    /// <summary>To its counter.</summary>
    public abstract void Fly();
}
