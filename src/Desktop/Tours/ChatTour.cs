using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Global;
using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Core;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>Reading and writing in the clan's chat and in that of all players.</summary>
sealed class ChatTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["clans-chat"] = Chat, ["clans-global"] = Global };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-everything-chat"] = Extras };

    /// <summary>Ann's clan, in which the player is a moderator.</summary>
    public static OtherPlayer JoinAnn(Visit visit)
    {
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ann.Ask("clan-user/promote-user", ("player_id", ClanCore.Current.Game.PlayerId));
        return ann;
    }

    public static void Write(Visit visit, string text)
    {
        if (Input.Focus?.Name != "messageInputField")
            visit.Stage.Click(
                visit.Stage.Find("globalChat") == null ? "messageInputField" : "globalChat/messageInputField"
            );
        visit.Stage.Type(text);
        visit.Stage.Press(Key.Enter);
        visit.Stage.Run(.4f);
    }

    /// <summary>The bubble in sight that begins with these words.</summary>
    public static Node BubbleOf(Visit visit, string words) =>
        visit
            .Stage["feedScroll"]
            .Below<TextMessage>()
            .First(view => view.FeedItem.Info.Message.StartsWith(words, StringComparison.Ordinal))
            .Node.Child("bubble")
            .Needed();

    public static void OpenMenu(Visit visit, string words)
    {
        visit.Stage.ClickAt(BubbleOf(visit, words).WorldRect.Centre);
        visit.Stage.Run(.3f);
    }

    public static void Wheel(Visit visit, float steps)
    {
        Input.Feed(new InputEvent.Wheeled(visit.Stage["feedScroll"].WorldRect.Centre, new(0, steps)));
        visit.Stage.Run(Loop.Real.Delta);
    }

    public static void EnterGlobal(Visit visit)
    {
        ClansTour.Enter(visit);
        Step(visit, "globalChatTab");
        visit.Stage.Run(.5f);
    }

    static void Chat(Visit visit)
    {
        visit.OpenHub();
        var ann = JoinAnn(visit);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        bob.Say("<b>Plain</b> \u202Etext\n" + new string('W', 9000));
        foreach (var line in (string[])["Is this thing on?", "Loud and clear.", "Good. Places, everybody!"])
            ann.Say(line);
        ann.Say("Rehearsal at eight 🎭 Bring your own sword ⚔️ and do not feed the dragon, whatever he tells you 🔥🔥");
        bob.Say("Who oiled the trapdoor? 😱👍🏽");
        ClansTour.Enter(visit);
        visit.Shoot("clans-chat");

        OpenMenu(visit, "Who oiled");
        visit.Shoot("clans-chat-menu");
        Step(visit, "CLANS_MENU_ANSWER");
        visit.Stage.Type("Not I 😇");
        visit.Shoot("clans-chat-answering");
        Write(visit, " Mind your step!");
        OpenMenu(visit, "Rehearsal");
        Step(visit, "CLANS_MENU_PIN");
        visit.Stage.Run(.5f);
        bob.Say("Ouch.");
        bob.Ask("clan-user/leave-clan");
        Wheel(visit, -3);
        visit.Stage.Run(1);
        visit.Shoot("clans-chat-pinned");
        Step(visit, "showContextMenuButton");
        Step(visit, "CLANS_MENU_EXPAND");
        Wheel(visit, 9);
        visit.Stage.Run(.2f);
        visit.Shoot("clans-chat-past");
        Step(visit, "scrollToBottomButton");
    }

    static void Extras(Visit visit)
    {
        visit.OpenHub();
        visit.JoinClan();
        // into a clan battle, and past its end
        foreach (var hours in (int[])[37, 48])
        {
            visit.Pass(TimeSpan.FromHours(hours));
            var asked = ClanCore.Current.Validate();
            visit.Stage.Until(() => asked.IsCompleted);
        }
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        ScrollTo("newLeader");
        visit.Shoot("clans-chat-leaders");
        ScrollTo("photoButton");
        visit.Shoot("clans-chat-playbill");
        Step(visit, "photoButton", "clans-chat-photo");
        Step(visit, "photoViewer");
        ScrollTo("duel");
        Step(visit, "feedFilter/dropdownButton", "clans-chat-filters");
        Step(visit, "CLAN_FILTER_DUELS");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        Step(visit, "pushSettings/dropdownButton", "clans-chat-pushes");
        Step(visit, "CLAN_PUSH_ANSWERS");
        // a desktop never forbids notifications, so no click leads to these two
        VNGC.Features.Alerts().AddAlert(new ClanPushAlert());
        visit.Stage.Run(.6f);
        Step(visit, "pushButton", "clans-chat-push-alert");
        Step(visit, "pushAlert/closeButton");
        VNGC.Features.Alerts().AddAlert(new ClanPushDescriptionAlert());
        visit.Stage.Run(.6f);
        Step(visit, "pushDescriptionAlert/okButton");

        void ScrollTo(string name) =>
            visit.Stage.Until(
                () =>
                {
                    Wheel(visit, 1);
                    return visit.Stage.Find(name)?.WorldRect.Top < visit.Stage["feedScroll"].WorldRect.Top;
                },
                what: name
            );
    }

    static void Global(Visit visit)
    {
        visit.OpenHub();
        Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Hard, 20);
        visit.JoinClan();
        EnterGlobal(visit);
        visit.Shoot("clans-global-introduction");
        Step(visit, "agreeButton");
        Write(visit, "The Tin Stars need a drummer ⭐");
        Step(visit, "clanSendToggle", "clans-global-advertising");
        Step(visit, "submitButton", "clans-global");
        Step(visit, "countryButtonController/toggle", "clans-global-country");
        Step(visit, "quotaButton", "clans-global-buy");
        Step(visit, "panelContent/buyButton");
        ShopTour.AgreeToPay(visit);
        Step(visit, "countryButtonController/toggle");
        var card = visit.Stage["globalChat"].Below<GlobalChatClanCell>().MinBy(cell => cell.Node.World.Y).Needed();
        visit.Stage.ClickAt(card.Node.Child("joinClanButton").Needed().WorldRect.Centre);
        visit.Stage.Run(1);
        visit.Shoot("clans-global-clan");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        Step(visit, "globalChat/topBar/closeButton");
    }
}
