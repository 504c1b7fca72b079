using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.GameCore;
using Health = Vendral.Game.Battle.Components.Gauge<Vendral.Game.Battle.Components.HealthRule>;

namespace Vendral.Desktop.Tours;

/// <summary>A short battle with all its screens that nobody sees, so that the first real one finds its code compiled.</summary>
static class DressRehearsal
{
    /// <summary>By the last of them most kinds of things have happened once.</summary>
    const int Cards = 8;
    const float SecondsToACard = 3;
    const float ManaRush = 90;

    /// <summary>Nothing that matters is gone sooner.</summary>
    const int FramesToANote = 3;

    /// <param name="notes">Of all that is shown, in a window of this size and in this language.</param>
    public static void Play(DrawingNotes notes, Vector2 window, string language)
    {
        using var visit = new Visit(window);
        Play(visit, notes, language);
    }

    public static void Play(Visit visit, DrawingNotes notes, string language = "en")
    {
        var stage = visit.Stage;
        visit.OpenHub();
        var table = new CardTable(visit, act: 3, wave: 2, "guard", "crook", "ember", "post");
        VNGC.Localization.CurrentLanguageCode = language;
        var isOver = false;
        Loop.At(
            FrameStep.EndOfFrame,
            () =>
            {
                if (!isOver && Loop.Count % FramesToANote == 0)
                    notes.Take();
            }
        );
        for (var card = 0; card < Cards; card++)
        {
            table.Mana = 10;
            table.Hold(table.Hand.ElementAt(card % 4), table.OnLane(20, card % 3));
            table.Release();
            if (card == Cards / 2)
                table.Clock.ElapsedTime = ManaRush;
            stage.Run(SecondsToACard);
        }
        stage.Click("upgradesButton");
        stage.Run(.5f);
        // closes the panel, then pauses and goes on
        for (var press = 0; press < 3; press++)
        {
            stage.Press(Key.Escape);
            stage.Run(.5f);
        }
        foreach (var castle in CardTable.World.Having<MainEnemyCastleTag>())
            castle.Get<Health>().SetValue(0);
        visit.WaitFor(RoutKeys.Battle.endBattle);
        stage.Run(3);
        isOver = true;
    }
}
