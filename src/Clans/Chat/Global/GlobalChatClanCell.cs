using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Clans.Chat.Global;

/// <summary>The card of an advertised clan. Its button leads to the clan's page, once the clan has been loaded.</summary>
public sealed class GlobalChatClanCell : ClanBlockView
{
    readonly Button joinClanButton = null!;
    readonly Label joinButtonNoAmountGraphics = null!;
    readonly Node joinButtonRequirementAmountGraphics = null!;
    readonly Label joinButtonRequirementAmountText = null!;
    ChatCommandHandler<GlobalChatFeedItemType> commandHandler = null!;
    GlobalChatFeedInfo? info;
    Clan? clan;

    public void SetData(GlobalChatFeedInfo advertised, ChatCommandHandler<GlobalChatFeedItemType> handler)
    {
        (info, commandHandler, clan) = (advertised, handler, null);
        ClearViews();
        joinButtonNoAmountGraphics.Node.Active =
            joinButtonRequirementAmountGraphics.Active =
            joinClanButton.Interactable =
                false;
        Load(advertised).Forget();
    }

    protected override void Created() => joinClanButton.Clicked += () => commandHandler.OpenClanInfo(clan.Needed());

    async Task Load(GlobalChatFeedInfo advertised)
    {
        var core = ClanCore.Current;
        var answer = await core.ClanCache.LoadClanAsync($"{advertised.ClanId}");
        if (Gone || !ReferenceEquals(info, advertised))
            return;
        clan = answer.Result;
        if (clan == null)
        {
            Log.Info("Chat", $"ClanNotLoaded {answer.Outcome.ErrorMessage}");
            return;
        }
        Show(clan, advertised.ClanLocalPlace, clan.Score);
        var isOwn = core.State.IsUserClan(clan);
        joinButtonNoAmountGraphics.Localize(isOwn ? "GLOBAL_CHAT_OWN_CLAN" : "GLOBAL_CHAT_JOIN");
        var mayJoin = isOwn || core.Game.Score >= advertised.ClanJoinRequirement;
        (joinButtonNoAmountGraphics.Node.Active, joinButtonRequirementAmountGraphics.Active) = (mayJoin, !mayJoin);
        joinButtonRequirementAmountText.Text = core.Game.AmountToPrettyString(advertised.ClanJoinRequirement);
        joinClanButton.Interactable = true;
    }
}
