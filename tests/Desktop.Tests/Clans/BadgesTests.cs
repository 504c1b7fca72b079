using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class BadgesTests : IDisposable
{
    const string Send = "clan/clan-user/send-badge";
    const string Patron = "player_patron";

    readonly Visit visit = new();

    static ClanCore Core => ClanCore.Current;
    static PlayerBadgesStorage Storage => Core.State.PlayerBadgesStorage.Needed();
    double Crystals => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);

    public void Dispose() => visit.Dispose();

    [Fact]
    public void Deeds_earn_badges_that_the_clan_hears_of_and_others_see()
    {
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ann.Ask("clan-user/promote-user", ("player_id", Core.Game.PlayerId));
        Await(Core.Validate());
        Storage.UpdateBadgeProgress(PlayerBadgeIds.TotalMessages, 8);
        Await(Core.SendMessage(new("Hear, hear!")));
        Await(Core.SendGlobalChatMessage("gb", new("Hear, hear!")));
        visit.Stage.Until(() => CountNews() == 2, what: "The news of both badges");
        visit.Pass(TimeSpan.FromDays(7));
        visit.Stage.Run(1);
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        // his days are counted every five minutes
        visit.Stage.Until(
            () => Level(PlayerBadgeIds.LifeTime) > 0 && Level(PlayerBadgeIds.Subscription) > 0,
            atMost: 310
        );
        Assert.Equal(
            [
                PlayerBadgeIds.BecameModerator,
                PlayerBadgeIds.LifeTime,
                PlayerBadgeIds.Subscription,
                PlayerBadgeIds.TotalMessages,
            ],
            Storage.BadgeList.Where(badge => badge.Unlocked).Select(badge => badge.Id).Order()
        );
        Storage.SetActiveBadge(PlayerBadgeIds.LifeTime, 1);
        visit.Stage.Run(2);

        var seen = Await(Core.ProfileCache.GetCurrentServerPlayerAsync()).Result.Needed();
        Assert.Equal(new ActiveBadge(PlayerBadgeIds.LifeTime, 1), seen.ActiveBadge);
        Assert.Equal(4, seen.UnlockedBadges!.Count(badge => badge.Unlocked));
        Assert.Equal(2, CountNews());

        Visit.Get<ShoppingManager>().GiveSubscription(days: 0);
        visit.Stage.Run(1.1f);
        Assert.Equal((null, 0), (Storage.ActiveBadge, Level(PlayerBadgeIds.Subscription)));
    }

    [Fact]
    public void The_chat_leaves_out_badges_that_only_a_newer_version_knows()
    {
        visit.OpenHub();
        var chat = new MessageBuilder<ClanChatFeedItemType>();

        Assert.Equal(
            [true, false, false],
            new[]
            {
                (ClanChatFeedItemType.PlayerBadge, PlayerBadgeIds.TotalMessages),
                (ClanChatFeedItemType.PlayerBadge, "rainmaker"),
                (ClanChatFeedItemType.ClanBadge, "rainmaker"),
            }.Select(news => chat.CanBuild(new ClanChatFeedItem(Tell(news.Item1, news.Item2))))
        );

        static JsonObject Tell(ClanChatFeedItemType type, string badge) =>
            new()
            {
                ["type"] = (int)type,
                ["info"] = new JsonObject { ["badge_id"] = badge },
            };
    }

    [Fact]
    public void Wearing_a_new_badge_takes_the_subscription_and_declining_that_loses_nothing()
    {
        visit.SeesBadges = true;
        visit.OpenHub();
        Storage.UpdateBadgeProgress(PlayerBadgeIds.TotalMessages, 10);
        visit.Stage.Until(() => visit.Stage.Find("newBadgeAlert") != null);
        visit.Stage.Run(.5f);
        // the buttons come after the emblem, and nobody means what he does not see
        visit.Stage.ClickAt(visit.Stage["newBadgeAlert/confirmButton"].WorldRect.Centre);
        BadgesTour.SeeNewBadge(visit);
        Step(visit, "newBadgeAlert/confirmButton");
        Assert.Null(visit.Stage.Find("newBadgeAlert"));
        Step(visit, "boxOffice/cancelButton");
        Assert.Null(Storage.ActiveBadge);

        Step(visit, "newBadgeAlert/confirmButton");
        Step(visit, "boxOffice/payButton");
        Assert.Equal(new ActiveBadge(PlayerBadgeIds.TotalMessages, 1), Storage.ActiveBadge);
        BadgesTour.SeeNewBadge(visit);
        Step(visit, "newBadgeAlert/confirmButton");
        Assert.Equal(PlayerBadgeIds.Subscription, Storage.ActiveBadge?.Id);
        Assert.Null(visit.Stage.Find("newBadgeAlert"));
    }

    [Fact]
    public void A_pulled_strip_of_badges_rests_on_one_and_picks_it()
    {
        visit.OpenHub();
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        foreach (var badge in Storage.GameBadges)
            Storage.UpdateBadgeProgress(badge.Id, badge.GetUpgradeValue(0), isDeltaProgress: false);
        PlayerTour.OpenEdit(visit);
        visit.Stage.Drag("editBadges/scroller", new(-80, 0));
        visit.Stage.Run(1);
        var strip = visit.Stage["editBadges/scroller"];
        var first = strip.Below<BadgeController>().First(view => view.Node.WorldRect.Low.X > strip.WorldRect.Low.X - 2);
        Assert.InRange(first.Node.WorldRect.Low.X - strip.WorldRect.Low.X, -1, 1);
        Assert.True(first.Node.Child("activeItem").Needed().Active);
    }

    [Fact]
    public void A_code_that_makes_a_patron_with_a_badge_asks_him_to_wear_it_after_the_start()
    {
        using var start = new Visit(profile: Profiles.Everything) { SeesBadges = true };
        start.OpenHub();
        Step(start, "settingsButton");
        CodesTour.Enter(start, "UNDERSTUDY");
        start.Restart();
        start.Stage.Until(() => start.Stage.Find("newBadgeAlert") != null, atMost: 60);
        Assert.True(start.IsAt(RoutKeys.Hub.hubBattlePage));
        start.Stage.Run(2);
        Assert.Equal("Wear it", start.Stage["newBadgeAlert/confirmButton/buttonText"].Need<Label>().Text);
        Step(start, "newBadgeAlert/confirmButton");
        start.Stage.Until(() => start.Stage.Find("bonusAlert") != null);
        start.Stage.Run(1);
        Assert.Equal("Chatterbox", start.Stage["bonusAlert/nameText"].Need<Label>().Text);
    }

    [Fact]
    public void A_badge_earned_in_a_battle_is_announced_back_in_the_hub()
    {
        visit.SeesBadges = true;
        visit.OpenHub();
        visit.EnterBattle();
        Storage.UpdateBadgeProgress(PlayerBadgeIds.TotalMessages, 10);
        visit.Stage.Run(2);
        Assert.Null(visit.Stage.Find("newBadgeAlert"));
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(2);
        Assert.Null(visit.Stage.Find("newBadgeAlert"));

        visit.Stage.Click("continueButton");
        BadgesTour.SeeNewBadge(visit);
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
    }

    [Fact]
    public void Progress_raises_levels_up_to_the_last()
    {
        visit.OpenHub();
        (double Progress, bool IsDelta, int Level, double Reached)[] reports =
        [
            (9, true, 0, 9),
            (1, true, 1, 10),
            (5, false, 1, 5),
            (995, true, 3, 1000),
            (1, true, 3, 1000),
        ];
        foreach (var (progress, isDelta, level, reached) in reports)
        {
            Storage.UpdateBadgeProgress(PlayerBadgeIds.TotalMessages, progress, isDelta);
            var badge = Storage.FindBadgeById(PlayerBadgeIds.TotalMessages).Needed();
            Assert.Equal((level, reached), (badge.Level, badge.CurrentProgressValue));
        }
        Storage.UpdateBadgeProgress("nobody_knows", 5);
        Assert.Null(Storage.FindBadgeById("nobody_knows"));
    }

    [Fact]
    public void A_level_that_the_clan_did_not_hear_of_is_sent_again_after_a_kill()
    {
        visit.OpenHub();
        visit.JoinClan();
        visit.Server.Fail(ServerFault.Unreachable, Send);
        Storage.UpdateBadgeProgress(PlayerBadgeIds.EventsEnter);
        Await(Core.Saves.ForceSaveAsync());
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        visit.Server.Mend();

        visit.Stage.Until(() => Core.ClanWhere(ClanRole.Member) != null && CountNews() > 0, atMost: 60);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(.02f)]
    [InlineData(1)]
    public void A_kill_after_a_purchase_keeps_the_crystals_and_the_badge_together(float seconds)
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        Await(Core.Saves.ForceSaveAsync());

        Assert.True(Await(Storage.BuyBadge(Patron)).Success);
        Assert.Equal((80, 1), (Crystals, Level(Patron)));
        visit.Stage.Run(seconds);
        visit.Restart(isKilled: true);
        visit.WaitForGame();

        List<(double, int)> possible = seconds < 1 ? [(100, 0), (80, 1)] : [(80, 1)];
        Assert.Contains((Crystals, Level(Patron)), possible);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(.15f)]
    [InlineData(.4f)]
    public void A_double_click_on_a_badge_for_sale_buys_one_level(float gap)
    {
        visit.SeesBadges = true;
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 400));
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        visit.JoinClan();
        BadgesTour.SeeNewBadge(visit);
        Step(visit, "newBadgeAlert/laterButton");
        ClansTour.Enter(visit);
        Step(visit, "badgesButton");
        Step(visit, "buyTabToggle");
        var place = visit.Stage["buyButton"].WorldRect.Centre;

        visit.Stage.ClickAt(place);
        visit.Stage.Run(gap);
        visit.Stage.ClickAt(place);
        visit.Stage.Run(2);

        Assert.Equal((380, 1), (Crystals, Level(Patron)));
    }

    [Fact]
    public void Only_what_the_clan_earns_while_he_is_in_it_is_announced_and_only_once()
    {
        List<Alert> alerts = [];
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        ann.Found("Understudies");
        foreach (var i in Enumerable.Range(0, 8))
            visit.AddPlayer($"Extra {i}").Join(ann.ClanId);
        VNGC.Features.Alerts().OnAlertShow += alerts.Add;
        visit.JoinClan(ann.ClanId);
        ClansTour.Enter(visit);
        Assert.Equal(1, Core.State.ClanBadgesStorage!.BadgeList.Single().Level);
        Assert.Empty(alerts.OfType<BadgeAlert>());

        foreach (var i in Enumerable.Range(8, 8))
            visit.AddPlayer($"Extra {i}").Join(ann.ClanId);
        Await(Core.Validate());
        Await(Core.Validate());
        Assert.Single(alerts.OfType<BadgeAlert>());

        var storage = Core.State.ClanBadgesStorage.Needed();
        var badge = storage.GameBadges[0];
        Assert.Equal(
            storage.GetLocalizedDescription(badge.Id, badge.MaxLevel),
            storage.GetLocalizedDescription(badge.Id, badge.MaxLevel + 9)
        );
    }

    static int Level(string id) => Storage.FindBadgeById(id)?.Level ?? 0;

    /// <summary>How often the newest items of the chat tell of a badge.</summary>
    int CountNews() =>
        Await(Core.GetTimeline(1, []))
            .Result!.FeedItems.Count(item => item.FeedType == ClanChatFeedItemType.PlayerBadge);

    T Await<T>(Task<T> work)
    {
        visit.Stage.Until(() => work.IsCompleted);
        return work.Result;
    }
}
