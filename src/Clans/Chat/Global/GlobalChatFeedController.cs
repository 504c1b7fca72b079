using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Chat.Global;

/// <summary>What all the world writes, or the player's own country.</summary>
public sealed class GlobalChatFeedController : FeedController<GlobalChatFeedItemType>
{
    readonly CountryButtonController countryButtonController = null!;

    /// <summary>A page gets one second try after the state was validated for it, not a row of them.</summary>
    bool hasValidated;

    /// <summary>And there is nothing to read.</summary>
    public event Block? FeedLoadFailed;

    protected override long LastFeedItemId => Core.State.GlobalChatLastFeedItemId;

    static string Country => ValidateHelper.ValidateCountry(Core.ProfileCache.LocalPlayer.Country);

    public void Inject(ContextController context, FragmentsSystem fragments, LoaderController loader)
    {
        Inject(new(this, loader, context, fragments), loader);
        countryButtonController.Inject(Country);
        countryButtonController.OnToggleValueChanged += () =>
            ReloadFeed(hide: false, updateLastFeedId: true, showLoader: true);
    }

    public override Task<AsyncResult> SendMessageRequest(ChatMessage message) =>
        Send(() => Core.SendGlobalChatMessage(Country, message), "Send Global Message");

    /// <summary>Advertises the player's clan.</summary>
    public Task<AsyncResult> SendClanRequest(string message) =>
        Send(() => Core.SendClan(Country, message), "Send Clan");

    protected override async Task<(AsyncResult, Feed<GlobalChatFeedItemType>?)> RequestPage(int page)
    {
        var answer = await (
            countryButtonController.CountryToggleValue
                ? Core.GetRegionTimeline(page, Country)
                : Core.GetGlobalTimeline(page)
        );
        return (answer.Outcome, answer.Result);
    }

    protected override void OnFeedLoaded(Feed<GlobalChatFeedItemType> answer) => hasValidated = false;

    protected override void OnLoadFeedFailed(bool isAnythingShown)
    {
        if (!isAnythingShown)
            FeedLoadFailed.SafeInvoke();
    }

    protected override void CheckStateForValidity() => Validate().Forget();

    async Task Validate()
    {
        var isValid = !hasValidated && (await Core.Validate()).Success;
        if (Gone)
            return;
        hasValidated = isValid;
        if (isValid)
            ReloadFeed(hide: false, updateLastFeedId: false, showLoader: true);
        else
            FeedLoadFailed.SafeInvoke();
    }
}
