using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;
using Vendral.GameCore.Shell;

namespace Vendral.Game.Tests.UI;

public sealed class CurrencyTests : IDisposable
{
    readonly Stage stage = new();
    readonly Node canvas;
    readonly CurrenciesViewConfig config;

    public CurrencyTests()
    {
        GameCoreContent.Register();
        Templates.Know(typeof(CurrencyItem).Assembly);
        config = new DataSet("config").Get<UiConfig>()!.CurrenciesConfig;
        canvas = new("canvas");
        canvas.Add<Canvas>();
    }

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(2.5, "2")]
    [InlineData(3.5, "4")]
    [InlineData(-2.5, "-2")]
    [InlineData(999.4, "999")]
    [InlineData(999.5, "1k")]
    [InlineData(12_450, "12.45k")]
    [InlineData(1_999_999, "2M")]
    public void Amounts_are_whole_and_short(double amount, string expected)
    {
        Item().Value = amount;
        Assert.Equal(expected, Shown("valueText"));
    }

    [Theory]
    [InlineData(23.9, "23")]
    [InlineData(999.5, "999")]
    [InlineData(1000, "1k")]
    [InlineData(1999, "1.99k")]
    [InlineData(1_999_999, "1.99M")]
    public void A_balance_never_shows_more_than_there_is(double amount, string expected)
    {
        var item = Item();
        item.IsBalance = true;
        item.Value = amount;
        Assert.Equal(expected, Shown("valueText"));
    }

    [Fact]
    public void A_count_ends_at_the_true_amount_and_gives_way_to_a_new_one()
    {
        var item = Item();
        item.Count(100, 200, 1, delay: 1);
        stage.Run(1);
        Assert.Equal("100", Shown("valueText"));
        stage.Run(1.1f);
        Assert.Equal("200", Shown("valueText"));

        item.Count(200, 300, 1);
        stage.Run(.5f);
        item.Value = 50;
        stage.Run(1);
        Assert.Equal("50", Shown("valueText"));
    }

    [Fact]
    public void A_bar_shows_the_first_wallet_that_has_a_currency_and_follows_it_once()
    {
        var bar = Templates.Build<CurrencyContainer>("ui/kit/CurrencyBar", canvas);
        var (battle, home) = (new Purse { [CurrencyType.Soft] = 1 }, new Purse { [CurrencyType.Soft] = 2 });
        home[CurrencyType.Keys] = 3;
        var changes = 0;
        for (var i = 0; i < 5; i++)
            bar.Init(config, battle, home);
        Assert.Equal(["1", "0", "3"], Amounts());

        bar.OnChangeValue.Subscribe(() => changes++);
        battle[CurrencyType.Soft] = 10;
        home[CurrencyType.Soft] = 20;
        home[CurrencyType.SpeedTickets] = 1;
        Assert.Equal(["10", "0", "3"], Amounts());
        Assert.Equal(2, changes);

        bar.SetCurrenciesTypes(CurrencyType.Keys);
        Assert.Equal(["3"], Amounts());
        bar.SetCurrenciesTypes(CurrencyType.SpeedTickets, CurrencyType.Soft);
        Assert.Equal(["1", "10"], Amounts());

        string[] Amounts() => [.. bar.Node.Below<Label>().Select(l => l.Text)];
    }

    [Fact]
    public void A_hidden_currency_comes_stays_longer_for_a_second_gain_and_leaves()
    {
        var hidden = new HiddenCurrency(Item());
        var shown = 0;
        hidden.Show(() => shown++, 5, 3);
        Assert.Equal((0, false), (shown, hidden.Item.Node.Active));
        Run(1.1f);
        Assert.Equal((1, "5"), (shown, Shown("valueText")));

        hidden.Show(() => shown++, 7, 3);
        Assert.Equal((2, "5"), (shown, Shown("valueText")));
        Run(3.8f);
        Assert.Equal(74, hidden.Item.Node.Get<Sizing>()!.Preferred.X);
        Run(1.2f);
        Assert.False(hidden.Item.Node.Active);

        hidden.Show(() => shown++, 7, 3);
        Run(.5f);
        hidden.Hide();
        Run(5);
        Assert.Equal((2, false), (shown, hidden.Item.Node.Active));

        void Run(float seconds)
        {
            for (; seconds > 0; seconds -= .05f)
                hidden.Tick(.05f);
        }
    }

    [Fact]
    public void A_gain_that_comes_while_a_hidden_currency_appears_waits_for_the_first()
    {
        var (hidden, told) = (new HiddenCurrency(Item()), "");
        hidden.Show(() => told += "first ", 5, 3);
        hidden.Show(() => told += "second", 7, 3);
        Assert.Empty(told);
        hidden.Tick(1.1f);
        hidden.Tick(.1f);
        Assert.Equal("first second", told);
    }

    CurrencyItem Item() => Templates.Build<CurrencyItem>("ui/kit/CurrencyItem", canvas);

    string Shown(string name) => stage[name].Get<Label>()!.Text;

    sealed class Purse : BaseCurrencyManager
    {
        readonly Dictionary<CurrencyType, double> amounts = [];

        public double this[CurrencyType type]
        {
            set
            {
                amounts[type] = value;
                TellUpdated(type);
            }
        }

        public override bool HasCurrency(CurrencyType type) => amounts.ContainsKey(type);

        public override PDouble GetCurrency(CurrencyType type) => amounts.GetValueOrDefault(type);

        public override PDouble GetDiffByOld(CurrencyType type) => 0;

        public override PDouble GetOldCurrency(CurrencyType type) => 0;

        public override bool Buy(Price price, string source) => false;

        public override bool AddCurrency(CurrencyType type, PDouble value) => false;
    }
}
