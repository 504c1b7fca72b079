using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.End;

/// <summary>How the end screen comes on: the stage is set, the sign is let down, and the troupe takes its bow.</summary>
public sealed class CurtainCall : Component
{
    /// <summary>Seconds after which all stands, and the counting may begin.</summary>
    public const float EntranceTime = .7f;

    const float MoveTime = .45f;

    /// <summary>For so long all is seen before there is a way out: taps that were meant for a lane still come.</summary>
    const float SeenTime = .8f;

    readonly Fade dimmer = null!;
    readonly Fade board = null!;
    readonly Fade buttons = null!;
    readonly Emitter confetti = null!;

    /// <summary>What slides in from outside the screen.</summary>
    readonly Entrance[] entrances = [];

    /// <summary>Two for a win, two for a defeat.</summary>
    readonly Performer[] troupe = [];

    public void Play(bool isWin)
    {
        Feedback.Play(isWin ? SfxKeys.victory : SfxKeys.defeat);
        var looks = HubStage.Deck(DI.Need<GameState>()).ToList();
        for (var i = 0; i < troupe.Length; i++)
            troupe[i].Show(looks.ElementAtOrDefault(i % 2));
        foreach (var entrance in entrances)
            entrance.Play();
        (dimmer.Alpha, buttons.Alpha, buttons.Touches) = (0, 0, false);
        dimmer.FadeTo(1, MoveTime);
        board.PopIn(MoveTime, EntranceTime - MoveTime);
        Tween.Later(this, EntranceTime + SeenTime, ShowWayOut).On(Loop.Real);
        if (isWin)
            Cheer();
    }

    public void Cheer() => confetti.Play();

    void ShowWayOut()
    {
        buttons.Touches = true;
        buttons.FadeTo(1);
    }

    sealed class Entrance
    {
        readonly Node piece = null!;

        /// <summary>Where it waits, measured from its place.</summary>
        readonly Vector2 from;
        readonly float delay;
        readonly Ease ease = Ease.OutQuart;

        public void Play()
        {
            Tween.Stop(piece, complete: true);
            piece.Move(piece.Place, MoveTime).Ease(ease).Delay(delay).On(Loop.Real);
            piece.Place += from;
        }
    }
}
