using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Donations;

/// <summary>A member asks the clan for a resource. The others give it here, and the bar fills.</summary>
public sealed class ResourceRequestMessage : MessageWithHeader
{
    const float FillTime = .4f;
    const int FewestCoins = 5;
    const int MostCoins = 10;

    /// <summary>Until the first of them arrives.</summary>
    const float CoinsTime = 1.7f;

    readonly ResourceView resourceView = null!;
    readonly Label resourceNameText = null!;
    readonly Label resourceCountText = null!;
    readonly Panel slider = null!;

    readonly Fade activeGroup = null!;
    readonly Button activeButton = null!;

    /// <summary>What the giver himself needs the resource for, in words or pictures.</summary>
    readonly Label dependText = null!;
    readonly Image[] detailImages = [];

    /// <summary>Stands there in place of the button, and says why nothing can be given.</summary>
    readonly Fade inactiveGroup = null!;
    readonly Label inactiveText = null!;
    readonly string regularStyle = "button.buy";
    readonly string warningStyle = "button";

    /// <summary>While the player has none to give, as a click says.</summary>
    readonly string emptyStyle = "button.off";
    bool hasEnough;
    GameResource? resource;
    Warehouse? followed;

    protected override float ContentWidth => 250;

    static Warehouse Warehouse => Core.State.Warehouse.Needed();

    ClanChatFeedInfo Info => FeedItem.Info;
    double Filled => Info.Value < .001 ? 0 : Math.Clamp(Info.CurrentValue / Info.Value, 0, 1);

    protected override void Created()
    {
        activeButton.Clicked += () => Give().Forget();
        (followed = Warehouse).OnValidate += FollowOwnRequest;
    }

    protected override void Destroyed() => followed?.OnValidate -= FollowOwnRequest;

    /// <summary>The resource may come or go while the request is in sight. A gift on its way ends by itself.</summary>
    protected override void Update()
    {
        if (activeGroup.Node.Active && activeButton.Interactable && hasEnough != HasEnough())
            UpdateButtons(isSeen: true);
    }

    protected override void UpdateViews()
    {
        base.UpdateViews();
        resource = Warehouse.GetResourceWithTypeById(Info.ResourceType, Info.ResourceId);
        resourceView.Node.Active = resource != null;
        resourceNameText.Text = "";
        if (resource != null)
        {
            resourceView.Show(resource);
            resourceNameText.Localize(resource.NameKey);
        }
        Tween.Stop(slider);
        slider.Share = (float)Filled;
        ShowCount();
        UpdateButtons();
    }

    void ShowCount() =>
        resourceCountText.Text =
            $"{Core.Game.AmountToPrettyString(Info.CurrentValue)} / {Core.Game.AmountToPrettyString(Info.Value)}";

    /// <summary>Of all requests the server tells more only about the player's own.</summary>
    void FollowOwnRequest()
    {
        if (!Node.Active || Warehouse.OwnRequests.FirstOrDefault(r => r.RequestId == Info.RequestId) is not { } request)
            return;
        Info.CurrentValue = request.CurrentValue;
        Fill();
        UpdateButtons();
    }

    void Fill()
    {
        ShowCount();
        Tween.To(slider, () => slider.Share, share => slider.Share = share, (float)Filled, FillTime).On(Loop.Real);
    }

    /// <param name="isSeen">What changes under the player's eyes changes softly.</param>
    void UpdateButtons(bool isSeen = false)
    {
        hasEnough = HasEnough();
        var obstacle = FindObstacle();
        // also while it fades away
        activeButton.Interactable = obstacle == null;
        if (obstacle != null)
            inactiveText.Localize(obstacle);
        if (isSeen && obstacle != null && activeGroup.Node.Active)
        {
            activeGroup.FadeOut();
            inactiveGroup.Alpha = 0;
            inactiveGroup.FadeIn().Delay(FadeExtensions.FadeTime);
            return;
        }
        Tween.Stop(activeGroup);
        Tween.Stop(inactiveGroup);
        (activeGroup.Alpha, activeGroup.Node.Active) = (1, obstacle == null);
        (inactiveGroup.Alpha, inactiveGroup.Node.Active) = (1, obstacle != null);
        if (obstacle != null)
            return;
        var label = activeButton.Node.Below<Label>(inactive: true).Single();
        label.Style = Styles.Text(hasEnough ? regularStyle : emptyStyle);
        label.Localize(
            "CLANS_RESOURCE_REQUEST_SEND_BUTTON",
            data: Core.Game.AmountToPrettyString(Warehouse.CalculateGiveDonationAmount(Info))
        );
        Core.Game.GetInGameResourceDependInfo(Info.ResourceType, Info.ResourceId, detailImages.Length, ShowDependInfo);
    }

    void ShowDependInfo(ResourceDependInfo info)
    {
        var isNeeded = info.HasText || info.HasSprites;
        activeButton.Node.Need<Panel>().Style = Styles.Get(
            !hasEnough ? emptyStyle
            : isNeeded ? warningStyle
            : regularStyle
        );
        dependText.Node.Active = isNeeded;
        dependText.Text = info.HasSprites ? VNGC.Localization.Get("CLANS_RESOURCES_CRAFT_TITLE") : info.Text ?? "";
        foreach (var (index, image) in detailImages.Index())
        {
            image.Sprite = info.Sprites?.ElementAtOrDefault(index);
            image.Node.Active = image.Sprite != null;
        }
    }

    bool HasEnough() => resource != null && Warehouse.HasEnoughFor(Info, resource);

    string? FindObstacle() =>
        Info.CurrentValue >= Info.Value ? "CLANS_RESOURCE_FULL"
        : Info.ExpireDate > 0 && Info.ExpireDate <= TimeModule.ActualTime ? "CLANS_RESOURCE_CLOSED"
        : IsPlayerMessage ? "CLANS_RESOURCE_LOOKING"
        : !Warehouse.CanDonate(Info.RequestId) ? "CLANS_RESOURCE_GIVEN"
        : !Core.Game.IsAvailableResource(Info.ResourceType, Info.ResourceId) ? "CLANS_RESOURCE_UNKNOWN"
        : null;

    async Task Give()
    {
        if (InputBlocked || resource == null)
            return;
        var (item, given) = (FeedItem, resource);
        var purse = Node.Above<ClanPanel>().Needed().Node.Below<TopBar>().First();
        var loader = activeButton.Node.Need<StateButtonLoaderAnimator>();
        activeButton.Interactable = false;
        purse.HoldsBalances = true;
        loader.StartLoadingAnimation().Forget();
        var answer = await Warehouse.SendResource(item.Info);
        Release(purse, answer.Success ? CoinsTime : 0);
        Tell(answer);
        if (answer.Success)
            item.Info.CurrentValue = answer.Result.Transition.ResourceCollected;
        // closed before its time: others have filled it
        else if (
            answer.ErrorCode == (long)GiveResourceRequestError.ExpiredRequest
            && item.Info.ExpireDate > TimeModule.ActualTime
        )
            item.Info.CurrentValue = item.Info.Value;
        if (!Shows(item))
            return;
        var stopped = loader.StopLoadingAnimation(answer.Success);
        if (answer.Success)
        {
            DropCoins(answer.Result.Reward);
            await resourceView.Fly(given, activeButton.Node, resourceView, resourceView.Node.Parent.Needed());
            if (!Shows(item))
                return;
        }
        Fill();
        await stopped;
        if (!Shows(item))
            return;
        UpdateButtons(isSeen: true);
        if (item.Info.CurrentValue >= item.Info.Value)
            Node.Above<LandingFeedController>()?.MarkStale();
    }

    /// <summary>False once it has scrolled out of sight, or is used for another.</summary>
    bool Shows(ClanChatFeedItem item) => !Gone && Node.Active && item == FeedItem;

    /// <summary>The gold is seen to come only with its coins.</summary>
    static void Release(TopBar purse, float seconds) =>
        Tween.Later(purse, seconds, () => purse.HoldsBalances = false).On(Loop.Real);

    void DropCoins(double reward)
    {
        if (reward > 0)
            VNGC.Features.DropItemSystem()
                ?.DropItem(
                    new CoreDropItemData(
                        "Soft",
                        VNGC.Features.Need<CoreDefaultsFeature>().SoftCurrencyIconPack.SmallIcon.Load(),
                        activeButton.Node.WorldRect.Centre,
                        FewestCoins,
                        MostCoins
                    )
                    {
                        Size = new(22),
                    }
                );
    }

    static void Tell(AsyncResult<SentResource> answer)
    {
        if (answer.Success)
        {
            if (answer.Result.Reward > 0)
                Toast(
                    NotificationType.Positive,
                    "CLANS_NOTIF_DONATION_REWARD",
                    Core.Game.AmountToPrettyString(answer.Result.Reward)
                );
            return;
        }
        Log.Info("Chat", $"SendResource: {answer.ErrorCode}; {answer.ErrorMessage}");
        var key = (GiveResourceRequestError)answer.ErrorCodeOrDefault switch
        {
            GiveResourceRequestError.NoAnswer => "CLANS_NOTIF_ERROR_DONATION_WAITS",
            GiveResourceRequestError.NotEnoughResource => "CLANS_NOTIF_ERROR_RES_NOT_ENOUGH",
            GiveResourceRequestError.DonationLimit => "CLANS_NOTIF_ERROR_GIVE_LIMITED",
            _ => "CLANS_NOTIF_ERROR_DONATION_EXPIRED",
        };
        Toast(NotificationType.Information, key);
    }

    static void Toast(NotificationType type, string key, params string[] data) =>
        VNGC.Features.Notifications()?.ShowNotification(type, VNGC.Localization.Get(key, data));
}
