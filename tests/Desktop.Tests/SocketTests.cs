using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Core;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.ArenaTour;

namespace Vendral.Desktop.Tests;

public sealed class SocketTests
{
    [Fact]
    public void With_a_server_in_the_network_he_registers_fights_buys_and_chats_and_its_faults_cost_him_nothing()
    {
        using var folder = new TempFolder();
        using var server = new LoopbackServer();
        File.WriteAllText(Path.Combine(folder, "servers.json"), server.Settings);
        using var visit = new Visit(user: folder);
        server.Start(Servers.Setup());
        visit.Server.Outside = new(new SocketsHttpHandler());
        visit.OpenHub(
            state =>
            {
                state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100);
                state.PlayerState.ArenaPoints = 600;
            },
            isRegistered: false
        );
        Fight(visit, BattleResult.Win);
        AssertPoints(visit, 630);
        var crystals = Crystals(visit);

        ClansTour.Enter(visit);
        MembersTour.Found(visit);
        Assert.Equal(crystals - ClanCore.Current.Params.CreateClanCost, Crystals(visit));
        ChatTour.Write(visit, "Is this thing on?");
        ChatTour.BubbleOf(visit, "Is this thing on?");

        var points = 630;
        foreach (var fault in Enum.GetValues<WireFault>())
        {
            var line = $"{fault}, you say?";
            server.Fault = fault;
            ChatTour.Write(visit, line);
            server.Fault = WireFault.None;
            if (visit.Stage["messageInputField"].Need<Field>().Text == line)
                ChatTour.Write(visit, "");
            // a chat that failed to load tries again by itself
            visit.Stage.Until(() => IsSaid(visit, line), atMost: 60, line);

            server.Fault = fault;
            for (; visit.Stage.Find("landing") != null; visit.Stage.Run(.5f))
                visit.Stage.Press(Key.Escape);
            Fight(visit, BattleResult.Defeat);
            points -= 15;
            server.Fault = WireFault.None;
            AssertPoints(visit, points);
            ClansTour.Enter(visit);
        }

        Assert.Empty(visit.Server.Asked);
        Assert.Empty(server.Faults);
        Assert.Empty(visit.Errors);
    }

    static bool IsSaid(Visit visit, string line) =>
        visit.Stage.Find("feedScroll")?.Below<TextMessage>().Any(view => view.FeedItem.Info.Message == line) == true;

    static double Crystals(Visit visit) => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);

    static void AssertPoints(Visit visit, int points)
    {
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
        visit.Stage.Until(() => visit.State.PlayerState.ArenaOwed.Count == 0, what: "The report");
        Assert.Equal((points, points), (visit.State.PlayerState.ArenaPoints, Arena.ActualState?.PlayerPoints));
    }
}
