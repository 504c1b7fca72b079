using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tours;

/// <summary>All that lies over the battlefield.</summary>
sealed class HudTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["hud-en"] = visit => Walk(visit, "en"), ["hud-ru"] = visit => Walk(visit, "ru") };

    static void Walk(Visit visit, string language)
    {
        visit.OpenHub();
        VNGC.Localization.CurrentLanguageCode = language;
        var stage = visit.Stage;
        var table = new CardTable(visit, act: 3, wave: 5, "ember", "keg", "post", "curtain");
        stage.Run(1);
        Shoot("start");
        foreach (
            var (card, x, line) in new[] { ("ember", 17f, 1), ("post", 21, 0), ("keg", 33, 2), ("curtain", 30, 1) }
        )
        {
            table.Mana = 10;
            table.Hold(card, table.OnLane(x, line));
            stage.Run(.3f);
            Shoot(card);
            table.Release();
        }
        stage.Run(9);
        stage.Click("obstacle");
        Shoot("obstacle");
        table.Clock.ElapsedTime = 120;
        stage.Run(1);
        Shoot("rush");
        stage.Press(Key.Escape);
        stage.Run(.5f);
        Shoot("pause");

        void Shoot(string name) => visit.Shoot($"hud-{language}-{name}");
    }
}
