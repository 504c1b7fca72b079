using Vendral.Clans.Core;
using Vendral.Clans.Perks;
using Vendral.Clans.Versus;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using static Vendral.Desktop.Tours.ArenaTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class DebtsTests
{
    static ClanCore Core => ClanCore.Current;
    static VersusEvent Versus => VersusEvent.Current.Needed();
    static PerksStorage Perks => Core.State.PerksStorage.Needed();

    [Fact]
    public void What_the_server_gave_without_an_answer_is_paid_once_and_what_it_did_not_give_never()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        PerksTour.Join(visit, wins: 337);
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 5000);
        (
            string Command,
            Action Need,
            Func<double> Price,
            Func<Task<AsyncResult>> Buy,
            Func<Task<AsyncResult>> Look
        )[] table =
        [
            ("clan/clan/reset-perks", RaisePerk, () => Perks.PerksResetPrice, () => Perks.ResetPerks(), Core.Validate),
            (
                "clan/battle/buy-energy",
                Fight,
                () => Versus.GetEnergyResetPriceById(Versus.NextEnergyPurchase),
                () => Versus.BuyFullEnergy(),
                async () => (await Versus.GetMainInfo()).Outcome
            ),
            (
                "game/pvp-arena/buy-energy",
                () => DrainEnergy(visit),
                () => 10 * (4 - Arena.EnergyState.Needed().PurchasesLeft),
                () => AsyncResult.Of(Arena.PurchaseEnergyRestoreWithCurrency),
                async () => (await Arena.SynchronizeStateAsync(isCut: false, force: true)).Outcome
            ),
        ];
        (ServerFault Fault, bool IsKilled, bool IsPaid)[] steps =
        [
            (ServerFault.AnswerLost, true, true),
            (ServerFault.Silent, true, false),
            (ServerFault.Refusing, false, false),
            (ServerFault.AnswerLost, false, true),
        ];
        foreach (var (command, need, priceOf, buy, look) in table)
        foreach (var (fault, isKilled, isPaid) in steps)
        {
            need();
            Await(visit, look());
            visit.Stage.Run(Input.DoubleClickTime);
            var (before, price) = (Crystals(), priceOf());
            visit.Server.Fail(fault, command);
            Assert.False(Await(visit, buy()).Success);
            visit.Server.Mend();
            if (isKilled)
            {
                visit.Restart(isKilled: true);
                visit.WaitForGame();
                visit.Stage.Until(() => Core.State.Initialized);
            }
            for (var i = 0; i < 2; i++)
            {
                Await(visit, look());
                visit.Stage.Run(1);
                Assert.Equal((command, fault, before - (isPaid ? price : 0)), (command, fault, Crystals()));
            }
        }

        double Crystals() => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);

        void RaisePerk()
        {
            Await(visit, Core.Validate());
            if (Perks.ActivePerks.Count == 0)
                Assert.True(Await(visit, Perks.LevelUpPerk(0)).Success);
        }

        void Fight()
        {
            var id = Core.Game.PlayerId;
            Await(visit, Core.Connection.VersusEventBattleStart(id, canDecreaseEnergy: true));
            Await(visit, Core.Connection.VersusEventBattleFinish(id, win: false, pointId: 1, score: -1));
        }
    }

    [Fact]
    public void A_reset_of_perks_is_paid_for_each_that_he_has_made_and_for_none_by_another()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        var ann = PerksTour.Join(visit, wins: 337);
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 500);
        visit.Server.Fail(ServerFault.AnswerLost, "clan/clan/reset-perks");
        Raise();
        Assert.True(Await(visit, Perks.ResetPerks()).IsUnanswered);
        visit.Server.Mend();
        Raise();
        Assert.True(Await(visit, Perks.ResetPerks()).Success);
        Look();
        var left = 500 - 2 * Perks.PerksResetPrice;
        Assert.Equal((0, left), (Perks.ActivePerks.Count, Crystals()));

        Raise();
        visit.Server.Fail(ServerFault.Silent, "clan/");
        Assert.True(Await(visit, Perks.ResetPerks()).IsUnanswered);
        visit.Restart(TimeSpan.FromHours(8), isKilled: true);
        visit.Server.Mend();
        ann.Ask("clan/reset-perks");
        visit.WaitForGame();
        visit.Stage.Until(() => Core.State.Initialized);
        Look();
        Assert.Equal((0, left), (Perks.ActivePerks.Count, Crystals()));

        void Raise()
        {
            ann.Ask("clan/spend-perk", ("perk_id", 0));
            Look();
            Assert.Single(Perks.ActivePerks);
        }

        void Look()
        {
            Await(visit, Core.Validate());
            visit.Stage.Run(1);
        }

        PDouble Crystals() => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);
    }
}
