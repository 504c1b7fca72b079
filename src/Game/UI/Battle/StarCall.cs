using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>
/// Says over a ready star that it is there to be clicked, and a click on the words counts as one on the star. Unlike a
/// lesson it stops nothing, and stays as long as the star.
/// </summary>
public sealed class StarCall : FieldMark
{
    /// <summary>In units of the interface, for a bubble beside it.</summary>
    const float Room = 110;

    readonly Label words = null!;

    /// <summary>The player has fired no star by himself yet.</summary>
    public bool IsNeeded { get; private set; }

    /// <summary>For which it speaks now.</summary>
    public UnitViewController? Figure { get; private set; }

    /// <param name="line">Null for a player who needs it no more.</param>
    public void Init(TutorialStepData? line)
    {
        (IsNeeded, Node.Active) = (line != null, false);
        if (line != null)
            words.Localize(line.Text);
    }

    /// <summary>Words over that thing would cover the star.</summary>
    public bool IsNear(Node thing) => Node.Active && Vector2.Distance(thing.World, Node.World) < Room * Canvas.Scale;

    /// <summary>Whose words are under the pointer.</summary>
    public UnitViewController? FindPointed() =>
        Node.Active && Figure?.Star != null && words.Node.Parent.Needed().WorldRect.Contains(Input.Pointer)
            ? Figure
            : null;

    public void Show(UnitViewController? figure)
    {
        Figure = figure;
        Node.Active = figure != null;
        if (figure?.Star is { } star)
            Point = new(star.Centre.X, star.Top);
    }
}
