/*
 * Follows the player's identity and his crystals through the game adapter: playing without a
 * server, being asked once who he is, and reserving crystals for a purchase. The tests act through
 * a visit, by clicks or by raw input where no frame may pass in between.
 */
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tests;

/// <summary>The player as the framework and the servers know him.</summary>
public sealed class PlayerTests
{
    [Fact]
    public void Without_a_server_he_plays_all_the_same_and_gets_his_id_at_the_next_start()
    {
        using var user = new TempFolder();
        using (var offline = new Visit(user: user))
        {
            Files.Write("servers.json", """{ "game": { "address": "nowhere" }, "time": { "address": "nowhere" } }""");
            offline.OpenHub();
            Assert.Empty(Visit.Get<IGameAdapter>().PlayerId);
            Assert.Empty(offline.Stage.Errors);
            // The files are changed only after the game has quit, for the next start to find: no
            // more false addresses, and a server store that cannot be read.
            Device.Quit();
            Files.Delete("servers.json");
            Files.Write("server.db", "A damaged store is begun anew.");
        }

        using var visit = new Visit(user: user);
        visit.OpenHub();
        visit.Stage.Click("settingsButton");
        visit.Stage.Run(1);

        var id = Visit.Get<IGameAdapter>().PlayerId;
        Assert.NotEmpty(id);
        Assert.Contains($$"""{"player_id":"{{id}}"}""", Files.ReadText("analytics.log"));
    }

    [Fact]
    public void A_double_click_asks_him_only_once_who_he_is()
    {
        using var visit = new Visit();
        visit.OpenHub(isRegistered: false);

        var button = visit.Stage["clansButton"].WorldRect.Centre;
        // Both clicks are fed without a frame between them, so the second arrives before the first
        // can have opened anything. One save must then be enough to be rid of the registration.
        for (var click = 0; click < 2; click++)
        {
            Input.Feed(new InputEvent.Pressed(button));
            Input.Feed(new InputEvent.Released(button));
        }
        visit.Stage.Run(1);
        visit.Stage.Click("registration/saveButton");
        visit.Stage.Run(3);

        Assert.Null(visit.Stage.Find("registration"));
    }

    [Fact]
    public void Who_was_asked_on_his_way_to_the_clans_still_finds_his_way_to_battle()
    {
        using var visit = new Visit();
        visit.OpenHub(isRegistered: false);

        foreach (var way in new[] { "clansButton", "startBattleButton" })
        {
            var button = visit.Stage[way].WorldRect.Centre;
            Input.Feed(new InputEvent.Pressed(button));
            Input.Feed(new InputEvent.Released(button));
        }
        visit.Stage.Run(1);
        visit.Stage.Click("registration/saveButton");
        visit.Stage.Run(3);

        new SensiblePlayer(visit).GoToBattle();
    }

    [Fact]
    public void Crystals_that_are_promised_cannot_be_promised_again()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        var game = Visit.Get<IGameAdapter>();
        var answers = new List<long>();

        // Of 100 crystals 60 are reserved, so the second 60 find only 40 free and are refused with
        // -200 when the alert is closed. After the release 70 can be reserved and spent, and the
        // last 30 just suffice. They are only reserved, so the amount still shows 30.
        Prepare(60);
        Prepare(60);
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        visit.Stage.Click("window/closeButton");
        visit.Stage.Run(.1f);
        game.ReleaseHardCurrency(60);
        Prepare(70);
        game.SpendHardCurrency(70, PlaceOfSpendResources.Default);
        Prepare(30);

        Assert.Equal([0, -200, 0, 0], answers);
        Assert.Equal("30", game.CurrencyAmount);

        void Prepare(double sum) =>
            game.PrepareForSpendHardCurrency(sum, () => answers.Add(0), (code, _) => answers.Add(code));
    }
}
