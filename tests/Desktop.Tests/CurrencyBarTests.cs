using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Tests;

public sealed class CurrencyBarTests : IDisposable
{
    readonly Visit visit = new();

    public CurrencyBarTests() => visit.OpenHub();

    Stage Stage => visit.Stage;
    static MetaCurrencyManager Wallet => Visit.Get<MetaCurrencyManager>();
    static double Gold => Wallet.GetCurrency(CurrencyType.Soft);
    Node Page => visit.Router.CurrentRout.Value!.Node;
    int Pieces => DropContainer.Of(Page).Node.Children.Count;

    public void Dispose() => visit.Dispose();

    [Fact]
    public void What_a_win_paid_flies_in_once_when_the_curtain_has_risen_and_a_defeat_sends_nothing()
    {
        var before = Gold;
        Fight(BattleResult.Win, "takeButton");
        Assert.True(Gold > before);
        Assert.Equal($"{before}", Shown(Page, CurrencyType.Soft));
        Assert.NotEqual(0, Pieces);
        Stage.Run(2.2f);
        Assert.Equal(($"{Gold}", 0), (Shown(Page, CurrencyType.Soft), Pieces));

        Stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(.1f);
        Assert.Equal(($"{Gold}", 0), (Shown(Page, CurrencyType.Soft), Pieces));

        Fight(BattleResult.Defeat, "continueButton");
        Assert.Equal(($"{Gold}", 0), (Shown(Page, CurrencyType.Soft), Pieces));
    }

    [Fact]
    public void A_menu_that_a_long_battle_has_released_shows_no_earlier_gain_again()
    {
        Wallet.AddCurrency(CurrencyType.Hard, 5);
        RoutKey[] pages =
        [
            RoutKeys.Hub.hubCastlePage,
            RoutKeys.Hub.hubHeroesPage,
            RoutKeys.Hub.hubShopPage,
            RoutKeys.Alerts.offlineAlert,
        ];
        foreach (var page in pages)
        {
            visit.Router.GoTo(page);
            visit.WaitFor(page);
            Stage.Press(Key.Escape);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
        Fight(BattleResult.Defeat, "continueButton");
        var menu = Page;

        Fight(BattleResult.Defeat, "continueButton", TimeSpan.FromMinutes(3));

        Assert.NotSame(menu, Page);
        Assert.Equal(0, Pieces);
    }

    [Fact]
    public void After_a_win_the_box_of_keys_slides_in_fills_and_leaves()
    {
        Fight(BattleResult.Win, "takeButton");
        var box = Stage["keysBoxContainer/content"];
        Stage.Run(1.6f);
        Assert.Equal((1, 0), (box.Need<Fade>().Alpha, box.Place.X));
        Assert.Equal("1/20", Stage["keysBoxContainer/progressText"].Need<Label>().Text);
        Stage.Run(1.5f);
        Assert.Equal(0, box.Need<Fade>().Alpha);
    }

    [Fact]
    public void Amounts_follow_a_change_of_language()
    {
        Wallet.AddCurrency(CurrencyType.Soft, 123_400);
        Stage.Run(3);
        Assert.Equal("123.5K", Shown(Page, CurrencyType.Soft));
        VNGC.Localization.CurrentLanguageCode = "ru";
        Assert.StartsWith("123,5", Shown(Page, CurrencyType.Soft));
    }

    [Fact]
    public void What_is_paid_behind_a_panel_flies_in_when_that_has_closed()
    {
        Stage.Click("settingsButton");
        Stage.Run(.5f);
        Wallet.AddCurrency(CurrencyType.Soft, 400);
        Stage.Run(.5f);
        Assert.Equal(("100", 0), (Shown(Page, CurrencyType.Soft), Pieces));

        Stage.Press(Key.Escape);
        Stage.Until(() => Pieces > 0, 1);
        Stage.Run(2.2f);
        Assert.Equal("500", Shown(Page, CurrencyType.Soft));
    }

    [Fact]
    public void The_mine_sends_more_pieces_for_an_advertisement_and_none_for_a_single_coin()
    {
        var bar = Build<MineCurrencyContainer>("ui/currency/MineTopBar");
        foreach (var (taken, isAds, least, most) in new[] { (1, false, 0, 0), (30, false, 3, 4), (60, true, 10, 15) })
        {
            var before = Gold;
            Wallet.AddCurrency(CurrencyType.Soft, taken);
            Assert.Equal($"{before}", Shown(bar.Node, CurrencyType.Soft));
            bar.UpdateCurrency(CurrencyType.Soft, taken, before, isAds);
            Assert.InRange(Pieces, least, most);
            Stage.Run(4.5f);
            Assert.Equal($"{Gold}", Shown(bar.Node, CurrencyType.Soft));
        }
    }

    [Fact]
    public void Every_currency_of_a_quest_ends_at_its_true_amount_and_a_hidden_one_comes_into_the_bar()
    {
        var bar = Build<QuestsCurrencyContainer>("ui/currency/QuestsTopBar");
        CurrencyType[] paid = [CurrencyType.Soft, CurrencyType.Hard, CurrencyType.Soft2];
        foreach (var type in paid)
        {
            Wallet.AddCurrency(type, 3);
            bar.UpdateCurrency(type, 3, Wallet.GetCurrency(type).Value - 3, Page);
        }
        Assert.Equal(6, Pieces);
        Stage.Run(3.2f);
        Assert.All(paid, type => Assert.Equal($"{Wallet.GetCurrency(type).Value}", Shown(bar.Node, type)));

        Wallet.Buy(new(CurrencyType.Soft, 10), "test");
        Assert.Equal($"{Gold}", Shown(bar.Node, CurrencyType.Soft));
    }

    [Fact]
    public void A_top_bar_counts_all_gains_of_one_moment_as_pieces_arrive_and_payments_at_once()
    {
        var bar = Templates.Build<TopBar>("ui/kit/TopBar", Page).Node;
        Stage.Run(.1f);
        var before = Gold;
        var pieces = MainAlertItemExtension.CreateDropItem(CurrencyType.Soft, default, 5, 6);
        VNGC.Features.DropItemSystem()!.DropItem(pieces);
        Wallet.AddCurrency(CurrencyType.Soft, 30);
        Wallet.AddCurrency(CurrencyType.Soft, 20);
        Stage.Run(.5f);
        Assert.Equal($"{before}", Shown(bar, CurrencyType.Soft));

        Wallet.AddCurrency(CurrencyType.Soft, 7);
        Wallet.Buy(new(CurrencyType.Soft, 10), "test");
        Assert.Equal($"{Gold}", Shown(bar, CurrencyType.Soft));

        Wallet.AddCurrency(CurrencyType.Soft, 5);
        Stage.Run(.1f);
        bar.Active = false;
        Stage.Run(3);
        bar.Active = true;
        Assert.Equal($"{Gold}", Shown(bar, CurrencyType.Soft));
    }

    static string Shown(Node bar, CurrencyType type) =>
        bar.Below<CurrencyItem>().First(item => item.Type == type).Node.Below<Label>().Single().Text;

    void Fight(BattleResult result, string leave, TimeSpan time = default)
    {
        visit.EnterBattle();
        visit.Pass(time);
        Wallet.AddCurrency(CurrencyType.Soft, 7);
        visit.State.BattleState.BattleInfo!.RewardInfo.AddReward(CurrencyType.Soft, 7);
        visit.Decide(result);
        Stage.Run(3);
        Stage.Click(leave);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(.1f);
    }

    T Build<T>(string template)
        where T : CurrencyContainer
    {
        var top = Templates.Build<BattleHubTopContainer>(template, Page);
        top.Init(new CompositeDisposable(), Wallet, UiConfig.Current.CurrenciesConfig, visit.Router);
        return top.Bar<T>();
    }
}
