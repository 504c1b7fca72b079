using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests.Clans;

public sealed class FoundingTests
{
    const string Create = "clan/clan/create";

    static ClanCore Core => ClanCore.Current;

    [Fact]
    public void A_kill_at_any_step_of_a_founding_leaves_a_clan_that_is_paid_for_or_none()
    {
        using var visit = new Visit();
        var asked = 0;
        (ServerFault Fault, Func<Task, bool> StopWhen, bool IsKilled, int Clans)[] steps =
        [
            (ServerFault.None, _ => true, true, 0),
            (ServerFault.Silent, _ => visit.Server.Asked.Skip(asked).Contains(Create), true, 0),
            (ServerFault.AnswerLost, founding => founding.IsCompleted, true, 1),
            (ServerFault.AnswerLost, founding => founding.IsCompleted, false, 1),
            (ServerFault.None, _ => visit.Server.Asked.Skip(asked).Contains(Create), true, 1),
            (ServerFault.None, founding => founding.IsCompleted, true, 1),
            (ServerFault.Refusing, founding => founding.IsCompleted, true, 0),
        ];
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 1000));
        visit.Stage.Until(() => Core.State.Initialized);
        foreach (var (fault, stopWhen, isKilled, clans) in steps)
        {
            Await(Core.Saves.ForceSaveAsync());
            visit.Stage.Run(Input.DoubleClickTime);
            var before = Crystals();
            asked = visit.Server.Asked.Count;
            visit.Server.Fail(fault, Create);
            var founding = Core.CreateClanRequest(new(Core.Game.PlayerId) { Title = "Understudies", Country = "gb" });
            // asked before the clan is there, and answered while he waits for it
            Core.Validate().Forget();
            visit.Stage.Until(() => stopWhen(founding), atMost: 25);
            visit.Server.Mend();
            if (isKilled)
            {
                visit.Restart(isKilled: true);
                visit.WaitForGame();
                visit.Stage.Until(() => Core.State.Initialized);
            }
            else
                Await(Core.Validate());
            visit.Stage.Run(1);

            Assert.Equal(clans == 1, Core.State.Role.IsAdministrator());
            Assert.Equal(before - clans * Core.Params.CreateClanCost, Crystals());
            if (clans == 1)
                Assert.True(Await(Core.LeaveClan()).Success);
        }

        // who has spent the crystals since is not led to the till, and pays when he can
        visit.Server.Fail(ServerFault.AnswerLost, Create);
        Await(Core.CreateClanRequest(new(Core.Game.PlayerId) { Title = "Debtors", Country = "gb" }));
        visit.Server.Mend();
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 1);
        Await(Core.Validate());
        visit.Stage.Run(2);
        Assert.Equal((1, 1), (visit.Router.CurrentRouts.Count, Crystals()));
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 100);
        Await(Core.Validate());
        visit.Stage.Run(1);
        Assert.Equal(100 - Core.Params.CreateClanCost, Crystals());

        double Crystals() => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);
        T Await<T>(Task<T> work)
        {
            visit.Stage.Until(() => work.IsCompleted, atMost: 30);
            return work.Result;
        }
    }
}
