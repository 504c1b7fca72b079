using System.Text.Json.Nodes;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Checks;
using Vendral.GameCore;
using Vendral.GameCore.Features.Events;

namespace Vendral.Desktop.Tests;

/// <summary>Whatever a server sends, after two starts at most the player has his game.</summary>
public sealed class OddFileTests
{
    [Fact]
    public void A_stray_brace_and_an_absurd_date_close_no_page()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.Send(
            new Dictionary<string, string>
            {
                ["localization_defaults.json"] = """{ "update_on_startup": true }""",
                ["texts_en.json"] = """{ "GLOBAL_CHAT_INTRO_GIFT": "{" }""",
            }
        );
        visit.OpenHub(PassTour.ActsWon(1));
        VNGC.Features.Events()!.AddHandler(new FarEvent());

        visit.Stage.Click("eventsButton");
        visit.Stage.Run(1);
        Assert.NotNull(visit.Stage.Find("event_3"));
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        ChatTour.EnterGlobal(visit);
        Assert.Equal("{", visit.Stage["giftText"].Need<Label>().Text);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void No_odd_value_that_a_server_sends_keeps_a_player_out()
    {
        using var content = new Stage();
        var files = new SentFiles();

        var found = new OddHunt(IsTaken, Play).Run(OddHunt.Choose(files.All, 400, seed: 1));

        Assert.True(found.Length == 0, found);

        bool IsTaken(IReadOnlyList<OddFile> odds)
        {
            using var stage = new Stage();
            Modules.Add();
            var check = BalanceCheck.CheckDownloaded(files.With(odds));
            stage.Until(() => check.IsCompleted);
            // who has sent it needs to learn where the fault is
            Assert.True(check.Exception?.InnerException is null or ContentException, $"{odds[0]}: {check.Exception}");
            return check.IsCompletedSuccessfully;
        }

        void Play(IReadOnlyList<OddFile> odds)
        {
            using var visit = new Visit();
            visit.Send(files.With(odds));
            Newcomer.LookAround(visit, starts: odds.Count > 1 ? 1 : 2);
        }
    }

    sealed class FarEvent : IEventDatesHandler
    {
        public void KeepFresh() { }

        public int EventTypeId => 9;
        public JsonObject PresentEvent =>
            Json.Parse(
                """{ "event_type": 9, "event_id": 2, "start_date": 9000000000000000, "end_date": 9000000000000001 }"""
            );
    }
}
