using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat.Global;

/// <summary>Words to all players, with the writer's flag and clan.</summary>
public class GlobalMessage : Message<GlobalChatFeedItemType>
{
    readonly EmojiText messageText = null!;
    readonly AddressableSpriteView countryImage = null!;
    readonly Node landscapeClanContainer = null!;
    readonly EmblemView clanIconView = null!;
    readonly Label clanNameLandscape = null!;
    readonly ButtonWithEventData playerProfileButton = null!;
    readonly ButtonWithEventData bubble = null!;
    string? country;

    public GlobalChatFeedItem FeedItem => (GlobalChatFeedItem)Item;

    protected virtual float ContentWidth => messageText.Wanted().X;

    string? ClanId => FeedItem.UserInClan ? $"{FeedItem.ClanId}" : null;

    protected override void Created()
    {
        playerProfileButton.OnClick += _ => CommandHandler.OpenPlayerProfile(Item.PlayerId, ClanId).Forget();
        bubble.OnClick += click => CommandHandler.TryShowGlobalContextMenu(Item.PlayerId, ClanId, click.Place);
    }

    protected override void UpdateViews()
    {
        Node.Need<FeedMessageRoleViewer>().Show(Item.PlayerId);
        messageText.Text = FeedItem.FeedInfo.Message;
        landscapeClanContainer.Active = FeedItem.UserInClan;
        clanIconView.Show(Icon.Build(FeedItem.ClanIcon));
        clanNameLandscape.Text = FeedItem.ClanTitle ?? "";
        clanNameLandscape.Node.Active = IsScreenWide;
        ShowFlag();
        Node.Need<Bubble>().Show(Item.Date, IsGroupHead, IsPlayerMessage, ContentWidth);
    }

    /// <summary>The profile may come late.</summary>
    protected override void Update() => ShowFlag();

    void ShowFlag()
    {
        var known = Node.Need<PersonBlock>().Profile?.Country ?? "";
        if (known != country)
            countryImage.SetSprite(ProfileConfiguration.Current.Countries[country = known]);
    }
}

/// <summary>A clan's advertisement.</summary>
public sealed class GlobalClanMessage : GlobalMessage
{
    const float CardWidth = 370;

    readonly GlobalChatClanCell clanView = null!;

    protected override float ContentWidth => Math.Max(CardWidth, base.ContentWidth);

    protected override void UpdateViews()
    {
        clanView.SetData(FeedItem.FeedInfo, CommandHandler);
        base.UpdateViews();
    }
}
