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
}
