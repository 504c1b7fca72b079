using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Global;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Features.Chronometer;
using static Vendral.Desktop.Tours.ChatTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class ChatTests
{
    static ClanCore Core => ClanCore.Current;
    static GlobalChat Quota => Core.State.GlobalChat.Needed();

    static LandingFeedController Feed(Visit visit) => visit.Stage["clanChat"].Need<LandingFeedController>();

    static Field Field(Visit visit) => visit.Stage["messageInputField"].Need<Field>();

    /// <summary>From the top down.</summary>
    static List<ClanChatFeedItem> InSight(Visit visit) =>
        [
            .. visit
                .Stage["feedScroll"]
                .Below<ClanChatMessage>()
                .OrderByDescending(view => view.Node.Place.Y)
                .Select(view => view.FeedItem),
        ];

    static string Menu(Visit visit, string words)
    {
        OpenMenu(visit, words);
        var items = visit.Stage.Find("contextController")?.Below<IconTextMenuItemController>() ?? [];
        return string.Join(' ', items.Select(item => item.Node.Name["CLANS_MENU_".Length..]));
    }

    [Theory]
    [InlineData(.2f, "x😀😀")]
    [InlineData(.8f, "😀x😀")]
    public void A_click_on_an_emoji_puts_the_caret_beside_it(float across, string written)
    {
        using var visit = new Visit();
        visit.OpenHub();
        JoinAnn(visit);
        ClansTour.Enter(visit);
        var field = Field(visit);
        field.Text = "😀😀";
        var box = field.Label.Glyph(0);

        visit.Stage.ClickAt(Vector2.Transform(box.Low + box.Size * across, field.Label.Node.ToWorld));
        visit.Stage.Type("x");

        Assert.Equal(written, field.Text);
    }

    [Fact]
    public void An_open_chat_shows_what_others_write_unless_the_player_is_busy_with_it()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var ann = JoinAnn(visit);
        for (var scene = 1; scene <= 9; scene++)
            ann.Say($"Scene {scene}, please");
        ClansTour.Enter(visit);

        ann.Say("Where is everybody?");
        visit.Stage.Run(11);
        Assert.Equal("Where is everybody?", InSight(visit)[^1].Info.Message);

        OpenMenu(visit, "Scene 9");
        ann.Say("Tom?");
        visit.Stage.Run(11);
        Assert.NotNull(visit.Stage.Find("CLANS_MENU_ANSWER"));
        Assert.Equal("Where is everybody?", InSight(visit)[^1].Info.Message);

        visit.Stage.Press(Key.Escape);
        Wheel(visit, 1);
        visit.Stage.Run(1);
        var read = BubbleOf(visit, "Scene 8").World;
        visit.Stage.Run(11);
        Assert.Equal(read, BubbleOf(visit, "Scene 8").World);

        Wheel(visit, -1);
        visit.Stage.Run(1);
        Assert.Equal("Tom?", InSight(visit)[^1].Info.Message);

        ann.Ask("clan-user/kick-user", ("player_id", Core.Game.PlayerId));
        visit.Stage.Run(12);
        Assert.NotNull(visit.Stage.Find("kickedPanel"));
    }

    [Fact]
    public void Who_joins_while_the_chat_stands_open_can_be_answered_and_holds_up_no_line()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ClansTour.Enter(visit);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        bob.Say("Hello, all!");
        visit.Server.Fail(ServerFault.Silent, "clan/clan-user/view");
        Write(visit, "Who is there?");
        Assert.Equal("Who is there?", InSight(visit)[^1].Info.Message);
        visit.Server.Mend();
        visit.Stage.Run(11);

        Assert.EndsWith("ANSWER", Menu(visit, "Hello"));
    }

    [Fact]
    public void A_moderator_answers_pins_and_kicks_and_loses_no_text()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var ann = JoinAnn(visit);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        ann.Say("Places, please");
        bob.Say("Coming");
        ClansTour.Enter(visit);

        Assert.Equal("PROFILE ANSWER PIN", Menu(visit, "Places"));
        Step(visit, "CLANS_MENU_PIN");
        visit.Stage.Run(.5f);
        Assert.Equal("Places, please", visit.Stage["messageLabel"].Need<Label>().Text);
        Assert.Equal("PROFILE ANSWER UNPIN", Menu(visit, "Places"));
        Step(visit, "CLANS_MENU_UNPIN");
        visit.Stage.Run(.5f);
        Assert.Null(visit.Stage.Find("messageLabel"));

        Swipe(-36);
        Assert.Null(visit.Stage.Find("answerController"));
        Swipe(-60);
        visit.Server.Fail(ServerFault.Unreachable);
        Write(visit, "Hurry");
        Assert.Equal("Hurry", Field(visit).Text);
        visit.Server.Mend();
        Write(visit, " up");
        var answer = InSight(visit)[^1].Info;
        Assert.Equal(
            ("Hurry up", bob.Id, "Coming"),
            (answer.Message, answer.MentionedPlayerId, answer.MentionedMessage)
        );
        Assert.Equal(("", true), (Field(visit).Text, Field(visit).HasFocus));
        Write(visit, "   ");
        Assert.Equal("Hurry up", InSight(visit)[^1].Info.Message);
        Assert.Null(visit.Stage.Find("newMessagesDivider"));

        bob.Say("Oops");
        Wheel(visit, -3);
        visit.Stage.Run(.5f);
        Assert.InRange(
            visit.Stage["newMessagesDivider"].World.Y,
            BubbleOf(visit, "Oops").World.Y,
            BubbleOf(visit, "Hurry").World.Y
        );
        Assert.Equal("PROFILE ANSWER KICK PIN", Menu(visit, "Oops"));
        Step(visit, "CLANS_MENU_KICK");
        Step(visit, "alertsRoot/okButton");
        visit.Stage.Run(.5f);
        Assert.Equal(
            (ClanChatFeedItemType.UserKicked, bob.Id),
            (InSight(visit)[^1].FeedType, InSight(visit)[^1].PlayerId)
        );

        ann.Ask("clan-user/kick-user", ("player_id", Core.Game.PlayerId));
        Write(visit, "Anybody?");
        visit.Stage.Run(.5f);
        Assert.Null(visit.Stage.Find("clanChat"));
        Assert.Empty(visit.Errors);

        void Swipe(float pixels)
        {
            BubbleOf(visit, "Coming").Name = "pulled";
            visit.Stage.Drag("pulled", new(pixels, 0));
            visit.Stage["pulled"].Name = "bubble";
            visit.Stage.Run(.3f);
        }
    }

    [Fact]
    public void Who_looks_at_a_page_reads_on_where_he_was_though_the_clan_was_asked_meanwhile()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var ann = JoinAnn(visit);
        for (var line = 0; line < 20; line++)
            ann.Say($"Line {line}");
        ClansTour.Enter(visit);
        Wheel(visit, 6);
        visit.Stage.Run(1);
        var chat = visit.Stage["feedScroll"].Need<Scroll>().Content;
        var place = chat.Place.Y;
        Assert.True(place < -100);

        ArenaTour.Await(visit, Core.Validate());
        Step(visit, "playerTopButton");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);

        Assert.Equal(place, chat.Place.Y);
    }

    [Fact]
    public void A_long_chat_is_read_whole_and_in_order_with_a_few_rows()
    {
        const int count = 2000;
        using var visit = new Visit();
        visit.OpenHub();
        var ann = JoinAnn(visit);
        for (var i = 0; i < count; i++)
            ann.Say($"{i} 🎭 {string.Concat(Enumerable.Repeat("la la ", i % 30))}");
        ClansTour.Enter(visit);
        // these push items of the first page onto the second
        ann.Say("late");
        ann.Say("later");

        HashSet<long> seen = [];
        for (var frames = 0; frames < 3000 && seen.Count < count; frames++)
        {
            var items = InSight(visit);
            Assert.Equal(items.Select(item => item.Id).Distinct().Order(), items.Select(item => item.Id));
            seen.UnionWith(items.Where(item => item.IsTextMessage).Select(item => item.Id));
            Wheel(visit, 6);
        }

        Assert.Equal(count, seen.Count);
        Assert.InRange(visit.Stage["feedScroll/content"].Children.Count, 5, 25);
        Step(visit, "scrollToBottomButton");
        Assert.StartsWith($"{count - 1} ", InSight(visit).Last(item => item.IsTextMessage).Info.Message);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chat_that_cannot_load_offers_another_try_and_keeps_what_was_typed(bool isSilent)
    {
        var fault = isSilent ? ServerFault.Silent : ServerFault.Nonsense;
        using var visit = new Visit();
        visit.OpenHub();
        JoinAnn(visit).Say("Hello");
        visit.Server.Fail(fault, "clan/clan/get-timeline");
        ClansTour.Enter(visit);
        Retry("error");
        Assert.Equal("Hello", InSight(visit).Last(item => item.IsTextMessage).Info.Message);
        visit.Server.Fail(fault, "clan/clan-user/send-message");
        Write(visit, "Good evening");
        visit.Stage.Run(2 * ServerLine.Patience);
        Assert.Equal(("Good evening", false), (Field(visit).Text, Field(visit).ReadOnly));

        visit.Server.Fail(fault, "clan/chat/read-all");
        Step(visit, "globalChatTab");
        Step(visit, "agreeButton");
        Retry("globalChat/error");
        Assert.NotEmpty(visit.Stage["globalChat"].Below<GlobalMessage>());

        void Retry(string error)
        {
            visit.Stage.Run(ServerLine.Patience);
            visit.Server.Mend();
            Step(visit, $"{error}/repeatButton");
            visit.Stage.Run(.5f);
            Assert.Null(visit.Stage.Find(error));
        }
    }

    [Fact]
    public void A_pulled_chat_stands_still_until_it_has_loaded()
    {
        using var visit = new Visit();
        visit.OpenHub();
        JoinAnn(visit).Say("Hello");
        ClansTour.Enter(visit);
        visit.Stage.Run(1);
        visit.Server.Fail(ServerFault.Silent, "clan/clan/get-timeline");

        visit.Stage.Drag("feedScroll", new(0, 600));
        var pulled = Place();
        visit.Stage.Run(ServerLine.Patience - 2);
        Assert.InRange(pulled, 75, 200);
        Assert.Equal(pulled, Place());

        visit.Server.Mend();
        visit.Stage.Run(4);
        Assert.Equal(0, Place(), .1f);

        float Place() => visit.Stage["feedScroll/content"].Place.Y;
    }

    [Fact]
    public void Filters_hide_items_here_and_on_the_server_and_show_them_again()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        visit.JoinClan();
        visit.Pass(TimeSpan.FromDays(1));
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        var all = CountAll();

        var photos = all - Tick("CLAN_FILTER_PHOTOS");
        var duels = all - photos - Tick("CLAN_FILTER_DUELS");

        Assert.True(photos > 0 && duels > 0);
        Assert.Equal(all - duels, Tick("CLAN_FILTER_PHOTOS"));

        int Tick(string option)
        {
            Step(visit, "feedFilter/dropdownButton");
            Step(visit, option);
            visit.Stage.Press(Key.Escape);
            return CountAll();
        }

        int CountAll()
        {
            for (var frames = 0; frames < 60; frames++)
            {
                Feed(visit).LoadNextFeedPage();
                visit.Stage.Run(Loop.Real.Delta);
            }
            return Feed(visit).MessagesCount;
        }
    }

    [Fact]
    public void An_applicant_is_let_in_from_the_chat_and_a_photo_zooms()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        var me = ("player_id", (object)Core.Game.PlayerId);
        visit.JoinClan(ann.Found("Understudies", isPublic: false));
        ann.Ask("clan-user/promote-user", me);
        ann.Ask("clan-user/promote-user", me);
        ClansTour.Enter(visit);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        visit.Stage.Drag("feedScroll", new(0, 500));
        visit.Stage.Run(1);
        Step(visit, "joinRequest/acceptButton");
        visit.Stage.Run(.5f);
        Assert.Equal(
            (ClanChatFeedItemType.UserAccepted, bob.Id),
            (InSight(visit)[^1].FeedType, InSight(visit)[^1].PlayerId)
        );
        Assert.Null(visit.Stage.Find("joinRequest/acceptButton"));

        // another was faster, and the second click does not let in who comes to lie there
        var (cid, dan) = (visit.AddPlayer("Cid"), visit.AddPlayer("Dan"));
        cid.Join(ann.ClanId);
        dan.Join(ann.ClanId);
        visit.Stage.Drag("feedScroll", new(0, 500));
        visit.Stage.Run(1);
        ann.Ask("clan-user/kick-user", ("player_id", dan.Id));
        var place = AcceptButtons().MinBy(button => button.World.Y).Needed().WorldRect.Centre;
        visit.Stage.ClickAt(place);
        visit.Stage.Run(.2f);
        visit.Stage.ClickAt(place);
        visit.Stage.Run(1);
        Assert.Single(AcceptButtons());
        Assert.Equal(ClanRole.None, Core.State.Clan.Needed().GetUserClanRole(cid.Id));
        ann.Ask("clan-user/promote-user", ("player_id", cid.Id));
        Step(visit, "joinRequest/acceptButton");
        visit.Stage.Run(.5f);
        Assert.Equal(ClanRole.Member, Core.State.Clan.Needed().GetUserClanRole(cid.Id));

        visit.Stage["feedScroll"].Below<ClanChatMessage>().First().CommandHandler.ShowPhoto();
        visit.Stage.Run(.3f);
        var picture = visit.Stage["photoViewer/image"];
        var fitted = picture.Scale.X;
        Assert.Equal([1, fitted], [DoubleClick(), DoubleClick()]);
        Assert.Equal([true, false], [StaysAfterSwipe(160), StaysAfterSwipe(240)]);

        IEnumerable<Node> AcceptButtons() =>
            visit
                .Stage["feedScroll"]
                .Below<Button>()
                .Select(button => button.Node)
                .Where(node => node.Name == "acceptButton");

        float DoubleClick()
        {
            visit.Stage.Click("photoViewer");
            Step(visit, "photoViewer");
            return picture.Scale.X;
        }

        bool StaysAfterSwipe(float pixels)
        {
            visit.Stage.Drag("photoViewer", new(0, pixels));
            visit.Stage.Run(.6f);
            return !picture.Gone;
        }
    }

    [Fact]
    public void A_games_own_buttons_stand_in_their_order_and_leave_again()
    {
        using var stage = new Stage();
        var row = new Node("row").Add<FeedCustomActionButtonController>();
        var provider = new Provider();
        row.Inject(provider);

        Assert.Equal(["a b", "b c", ""], [Offer(2, 1), Offer(3, 2), Offer()]);
        Assert.False(row.Node.Active);

        string Offer(params int[] places)
        {
            provider.Offer([.. places.Select(place => new Node().Add(new CustomButton(place)))]);
            return string.Join(' ', row.Node.Below<CustomButton>(inactive: true).Select(button => button.Id));
        }
    }

    [Fact]
    public void The_global_chat_is_rationed_and_sells_more()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var wallet = Visit.Get<ShoppingManager>();
        wallet.AddCurrency(CurrencyType.Hard, 20);
        EnterGlobal(visit);
        Step(visit, "agreeButton");
        Assert.Equal(20, Quota.MessagesCount);
        Assert.Null(visit.Stage.Find("clanSendToggle"));
        // his last message was written while his clock was a year ahead
        var nextMessage = TimeModule.ActualTime + 365 * 86400;
        Quota.FromJson(
            new System.Text.Json.Nodes.JsonObject
            {
                ["msg_cnt"] = 1,
                ["intrdc"] = true,
                ["nxt_msg_time"] = nextMessage,
            }
        );

        Write(visit, "Hello, all");
        visit.Server.Fail(ServerFault.Unreachable);
        Step(visit, "submitButton");
        Assert.Equal((1, "Hello, all"), (Quota.MessagesCount, Field(visit).Text));
        visit.Server.Mend();
        Step(visit, "submitButton");
        Assert.Equal((0, ""), (Quota.MessagesCount, Field(visit).Text));
        Assert.Contains(
            visit.Stage["feedScroll"].Below<GlobalMessage>(),
            view => view.IsPlayerMessage && view.FeedItem.FeedInfo.Message == "Hello, all"
        );
        Assert.Null(visit.Stage.Find("submitButton"));

        visit.Pass(TimeSpan.FromSeconds(10));
        Write(visit, "Again");
        var crystals = int.Parse(Core.Game.CurrencyAmount);
        Step(visit, "submitButton");
        Step(visit, "panelContent/buyButton");
        Assert.Equal((20, $"{crystals - 5}"), (Quota.MessagesCount, Core.Game.CurrencyAmount));
        Step(visit, "submitButton");

        Step(visit, "quotaButton");
        Step(visit, "subscriptionButton");
        ShopTour.PayAtTheTill(visit);
        visit.Pass(TimeSpan.FromSeconds(10));
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find("quotaButton"));
        Write(visit, "Free of charge");
        Step(visit, "submitButton");
        Assert.Equal((19, ""), (Quota.MessagesCount, Field(visit).Text));

        visit.Restart(isKilled: true);
        visit.WaitForGame();
        Assert.Equal((19, true), (Quota.MessagesCount, Quota.Introduced));
    }

    sealed class CustomButton(int place) : FeedCustomActionButton
    {
        public override string Id => $"{(char)('a' + place - 1)}";
        public override int Index => place;
    }

    sealed class Provider : FeedCustomActionController
    {
        FeedCustomActionButton[] offered = [];

        public override IReadOnlyList<FeedCustomActionButton> Buttons => offered;

        public void Offer(FeedCustomActionButton[] buttons)
        {
            offered = buttons;
            OnButtonsUpdated();
        }
    }
}
