using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Rewards;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.AppUpdate;

/// <summary>This version is too old to be played. There is no way round it.</summary>
public sealed class AppUpdateAlert : Alert;

public sealed class AppUpdateAlertController : FadingAlertController<AppUpdateAlert>
{
    readonly Button storeButton = null!;

    protected override void Created()
    {
        base.Created();
        storeButton.Clicked += () =>
            NativeUtils.OpenApplicationStore(VNGC.Features.Need<CoreDefaultsFeature>().Params.AppStoreLink);
    }

    protected override void ProcessClose() { }
}

/// <summary>What is new in this version, perhaps with a gift.</summary>
/// <param name="onRead">Learns whether the player takes the gift; only its first call counts.</param>
public sealed class AppUpdateNewsAlert(AppUpdateFeatureParams news, RewardSet rewardSet, Block<bool> onRead) : Alert
{
    public override AlertKinds Kind => AlertKinds.News;
    public AppUpdateFeatureParams News => news;
    public Block<bool> OnRead => onRead;
    public RewardSet RewardSet => rewardSet;
    public bool CanTakeReward => rewardSet.Rewards.Count > 0;
}

public sealed class AppUpdateNewsAlertController : FadingAlertController<AppUpdateNewsAlert>
{
    readonly AddressableSpriteView backgroundView = null!;
    readonly AddressableSpriteView gameIconView = null!;
    readonly Label headerText = null!;
    readonly Label descriptionText = null!;
    readonly Node changesRoot = null!;
    readonly Node changeTemplate = null!;
    readonly Node rewardsRoot = null!;
    readonly Button confirmButton = null!;
    readonly Label confirmButtonLabel = null!;

    /// <summary>Takes the other button's place once the gift is taken.</summary>
    readonly Button customCloseButton = null!;

    protected override void Created()
    {
        base.Created();
        confirmButton.Clicked += ProcessActionButton;
        customCloseButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(AppUpdateNewsAlert alert)
    {
        var (news, view) = (alert.News, VNGC.Features.Need<AppUpdateFeature>().AppUpdateNewsView);
        backgroundView.SetSprite(view.Background);
        gameIconView.SetSprite(view.GameIcon);
        headerText.Localize(news.HeaderKey);
        descriptionText.Localize(news.DescriptionKey);
        (headerText.Colour, descriptionText.Colour) = (view.HeaderColor, view.DescriptionColor);
        changesRoot.Fill(
            news.ChangeKeysList,
            changeTemplate,
            (line, key) => line.Need<AppUpdateNewsChangeTextController>().Show(key, view.ChangesColor)
        );
        rewardsRoot.Active = alert.CanTakeReward;
        foreach (var reward in alert.RewardSet.Rewards)
            VNGC.Features.Need<RewardsFeature>().CreateView(reward, RewardsFeature.SmallView, rewardsRoot);
        confirmButtonLabel.Localize(alert.CanTakeReward ? "VNGC_UPDATE_NEWS_TAKE" : "UNDERSTANDABLY");
    }

    protected override void ProcessClose() => Answer(alert => alert.OnRead(false));

    void ProcessActionButton()
    {
        if (!Showed || Alert is not { CanTakeReward: true } alert)
        {
            ProcessClose();
            return;
        }
        (confirmButton.Node.Active, rewardsRoot.Active, customCloseButton.Node.Active) = (false, false, true);
        alert.OnRead(true);
    }
}

public sealed class AppUpdateNewsChangeTextController : Component
{
    readonly Label textObject = null!;
    readonly Image graphicsImage = null!;

    public void Show(string key, Colour colour)
    {
        textObject.Localize(key);
        textObject.Colour = graphicsImage.Colour = colour;
    }
}

sealed class AppUpdateScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<AppUpdateAlert, AppUpdateAlertController>("ui/update/Demand");
        tables.Alert<AppUpdateNewsAlert, AppUpdateNewsAlertController>("ui/update/News");
    }
}
