using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Chat;

/// <summary>What a click in a chat leads to: menus, the commands of moderators, and other pages.</summary>
public sealed class ChatCommandHandler<T>(
    FeedController<T> feed,
    LoaderController loader,
    ContextController context,
    FragmentsSystem fragments
)
    where T : struct, Enum
{
    public string CurrentPlayerId => Core.Game.PlayerId;

    static ClanCore Core => ClanCore.Current;

    /// <param name="playerId">Whom the menu is about: the item's author, or the moderator in it.</param>
    public void TryShowContextMenu(ClanChatFeedItem item, string playerId, Vector2 place)
    {
        if (
            Core.ClanWhere(ClanRole.Member) is { } clan
            && BuildChatContextMenu(item, playerId, clan) is { HasItems: true } menu
        )
            context.ShowContextMenu(menu.Build(), place);
    }

    /// <summary>False for one who may not unpin.</summary>
    public bool TryShowPinnedMessageContextMenu(Vector2 place, bool canRollOut, Block onExpand)
    {
        if (!Core.State.Role.IsModerator())
            return false;
        var menu = NewMenu().AddUnpinMessageItem(UnpinMessageFromContextMenu);
        context.ShowContextMenu((canRollOut ? menu.AddExpandPinnedMessageItem(onExpand) : menu).Build(), place);
        return true;
    }

    /// <param name="clanId">Null for a writer without a clan, whose profile opens at once.</param>
    public void TryShowGlobalContextMenu(string playerId, string? clanId, Vector2 place)
    {
        if (playerId == CurrentPlayerId)
            return;
        if (clanId == null)
        {
            OpenPlayerProfile(playerId, clan: null);
            return;
        }
        var menu = NewMenu()
            .AddPlayerMenuItem(playerId, () => OpenPlayerProfile(playerId, clanId).Forget())
            .AddClanItem(() => OpenPlayerClan(clanId).Forget());
        context.ShowContextMenu(menu.Build(), place);
    }

    public void AnswerToPlayer(ClanChatFeedItem item) => feed.AnswerToPlayer(item.Id, item.PlayerId, item.Info.Message);

    public void PlayerAccept(string playerId) =>
        Run("AcceptPlayer", () => Core.AnswerRequest(playerId, isAccepted: true), AcceptWarning);

    public void PlayerDeny(string playerId) =>
        AskAndKick(playerId, nameof(PlayerDeny), () => Core.AnswerRequest(playerId, isAccepted: false));

    public void KickPlayerFromContextMenu(string playerId) =>
        AskAndKick(playerId, nameof(KickPlayerFromContextMenu), () => Core.KickFromClan(playerId));

    /// <summary>Without his clan where that cannot be loaded.</summary>
    public async Task OpenPlayerProfile(string playerId, string? clanId)
    {
        var clan = await Core.ClanCache.LoadClanAsync(clanId);
        if (!feed.Gone)
            OpenPlayerProfile(playerId, clan.Result);
    }

    public void OpenPlayerProfile(string playerId, Clan? clan)
    {
        var user = clan?.GetUser(playerId);
        fragments.ShowPlayerInfo(playerId, user, user == null ? null : clan);
    }

    public async Task OpenPlayerClan(string clanId)
    {
        if (await Core.ClanCache.LoadClanAsync(clanId) is { Result: { } clan } && !feed.Gone)
            OpenClanInfo(clan);
    }

    public void OpenClanInfo(Clan clan) => fragments.ShowClanInfo(clan);

    public void OpenClanUpgrades()
    {
        if (Core.State.Clan is { } clan)
            fragments.ShowClanInfo(clan, InfoType.Upgrades);
    }

    public void ShowPhoto() =>
        Templates.Build<PhotoController>("ui/clans/chat/Photo", feed.Node.Above<ClanPanel>().Needed().Node).Show();

    public void ReloadFeed() => feed.ReloadFeed(hide: true, updateLastFeedId: false, showLoader: true);

    Menu.Builder NewMenu() => new(context.Preferences);

    Menu.Builder BuildChatContextMenu(ClanChatFeedItem item, string playerId, Clan clan)
    {
        var menu = NewMenu();
        if (playerId != CurrentPlayerId)
        {
            var role = clan.GetUserClanRole(playerId);
            menu.AddPlayerMenuItem(playerId, () => OpenPlayerProfile(playerId, clan));
            if (role.IsClanMember() && item.IsCanAnswerOnMessage)
                menu.AddAnswerItem(() => AnswerToPlayer(item));
            menu.AddMemberItems(
                MemberRights.Of(Core.State.Role, role),
                promote: () => Run("PromotePlayerFromContextMenu", () => Core.PromotePlayer(playerId)),
                demote: () => Run("DemotePlayerFromContextMenu", () => Core.DemotePlayer(playerId)),
                kick: () => KickPlayerFromContextMenu(playerId)
            );
        }
        if (!Core.State.Role.IsModerator() || !item.IsTextMessage)
            return menu;
        return (feed as LandingFeedController)?.CurrentPinnedMessage?.Id == item.Id
            ? menu.AddUnpinMessageItem(UnpinMessageFromContextMenu)
            : menu.AddPinMessageItem(() => Run("PinMessageFromContextMenu", () => Core.PinMessage(item.Id)));
    }

    static string AcceptWarning(AsyncResult failure) =>
        failure.ErrorCode == ClanErrorCodes.RequestAnswered
            ? "CLANS_REQUEST_ANSWERED"
            : "CLANS_NOTIF_ERROR_ACCEPT_PLAYER";

    void AskAndKick(string playerId, string name, Func<Task<AsyncResult>> command) =>
        VNGC
            .Features.Alerts()
            .AddAlert(
                AlertsBuilder.CreateKickUserAlert(
                    Core.ProfileCache.GetCachedPlayer(playerId).ShownNickname,
                    () => Run(name, command, MemberActionsFragment.KickWarning)
                )
            );

    void UnpinMessageFromContextMenu() => Run(nameof(UnpinMessageFromContextMenu), Core.UnpinMessage);

    /// <summary>The loader keeps further clicks away until the feed shows what came of it.</summary>
    /// <param name="warning">The key of a text, for a failure.</param>
    void Run(string name, Func<Task<AsyncResult>> command, Func<AsyncResult, string>? warning = null)
    {
        Ask().Forget();

        async Task Ask()
        {
            loader.Show(this);
            var result = await command();
            if (feed.Gone)
                return;
            if (result.Success)
                ReloadFeed();
            else
            {
                Log.Info("Chat", $"{name}: {result.ErrorCode}; {result.ErrorMessage}");
                if (result.IsUnanswered || result.ErrorCode == ClanErrorCodes.RequestAnswered)
                    ReloadFeed();
                ClanTexts.Warn(warning?.Invoke(result) ?? "CLANS_NOTIF_ERROR_CHAT_COMMAND", result);
            }
            loader.Hide(this);
        }
    }
}
