using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Shows what would come of the chosen card if it were played where the pointer is.</summary>
public sealed class CardAim : Component
{
    /// <summary>From the middle of the card to that of what is said beside it.</summary>
    const float Beside = 78;

    readonly FieldMark laneTemplate = null!;
    readonly Node lanesRoot = null!;

    /// <summary>What a spell with an area would hit.</summary>
    readonly FieldMark area = null!;

    /// <summary>On whom a strike at one figure would fall.</summary>
    readonly FigureMark victim = null!;

    /// <summary>Said beside the card while its strike would find nobody, so that it is read of this lane.</summary>
    readonly FieldMark nobody = null!;

    /// <summary>The card's figure, where it would stand or in the player's hand.</summary>
    readonly FieldMark ghost = null!;

    /// <summary>Of a figure that would go back into the hand.</summary>
    readonly float looseAlpha;

    readonly List<Panel> linesLightingList = [];
    readonly LazyInject<CamerasController> cameras = new();
    StrikePreview? strike;
    bool hasArea;
    bool hitsAllLines;

    SkeletonView Figure => ghost.Node.Children[0].Need<SkeletonView>();

    public void Init(UnitInfo card, IReadOnlyList<LocationLineController> lines, World world)
    {
        strike?.Dispose();
        strike = card is { Aim: SpellAim.Lane, HitsAll: false } ? new(card, world) : null;
        linesLightingList.ForEach(light => light.Node.Destroy());
        linesLightingList.Clear();
        if (card.MainClass == ClassType.Skill)
            linesLightingList.AddRange(lines.Select(Light));
        var radius = card.MainClass == ClassType.Skill ? Radius(card) : 0;
        area.Node.Size = new(2 * radius * FieldMark.PerWorldUnit);
        (hasArea, hitsAllLines) = (radius > 0, card.Aim == SpellAim.Field);
        HeroCard.Find(card.Id).Needed().Dress(Figure);
        Figure.Auto = Loop.Real;
        ShowNothing();
    }

    public void ShowFigure(Vector2 point) => ShowGhost(point, 1);

    /// <param name="line">-1 beside all lanes.</param>
    public void ShowSpell(int line, Vector2 point)
    {
        if (line < 0)
        {
            ShowNothing();
            return;
        }
        ShowGhost(point, 1);
        area.Node.Active = hasArea;
        area.Point = point;
        var struck = strike?.Find(line) ?? default;
        victim.Show(struck);
        nobody.Node.Active = strike != null && !struck.Exists;
        nobody.Point = point;
        nobody.Node.Children[0].Place = new(nobody.Node.World.X < Screen.Size.X / 2 ? Beside : -Beside, 0);
        for (var i = 0; i < linesLightingList.Count; i++)
            linesLightingList[i].State =
                !hasArea && (hitsAllLines || i == line) ? ControlState.Selected : ControlState.Normal;
    }

    /// <summary>A strike at one figure would be lost on this lane.</summary>
    public bool FindsNobody(int line) => strike?.Find(line).Exists == false;

    /// <summary>Nothing would be played; a card that is dragged still hangs on the pointer.</summary>
    public void ShowNothing()
    {
        if (Input.AnyHeld)
            ShowGhost(cameras.Value.Main.ToWorld(Input.Pointer), looseAlpha);
        else
            ghost.Node.Active = false;
        area.Node.Active = victim.Node.Active = nobody.Node.Active = false;
        foreach (var light in linesLightingList)
            light.State = ControlState.Normal;
    }

    protected override void Destroyed() => strike?.Dispose();

    void ShowGhost(Vector2 point, float alpha)
    {
        ghost.Node.Active = true;
        ghost.Point = point;
        Figure.Colour = Colour.White.Fade(alpha);
    }

    Panel Light(LocationLineController line)
    {
        var bounds = line.LineCollider.Bounds;
        var light = laneTemplate.Node.Copy(lanesRoot);
        light.Size = bounds.Size * FieldMark.PerWorldUnit;
        light.Need<FieldMark>().Point = bounds.Centre;
        return light.Need<Panel>();
    }

    /// <summary>0 for a spell that hits no circle.</summary>
    public static float Radius(UnitInfo spell) =>
        spell.Data.Needed().GetBaseSkill().Data.ActionsOnExecute.GetComponent<RangeAreaSelectTargetsAction>()?.Range
        ?? 0;
}

/// <summary>Marks a figure of the battlefield, with a ring at its feet and a sign over its head.</summary>
public sealed class FigureMark : FieldMark
{
    /// <summary>The ring, by the width of the feet, and how flat it is seen.</summary>
    const float Around = 1.7f;
    const float Slant = .42f;

    readonly Node ring = null!;
    readonly Node sign = null!;

    public void Show(Entity unit)
    {
        var view = unit.Exists && unit.Try<UnitController>(out var controller) ? controller.View : null;
        Node.Active = view != null;
        if (view == null)
            return;
        var figure = view.Node.Need<UnitViewController>();
        Point = figure.Figure.Node.World + view.Node.Shift;
        ring.Size = new Vector2(Around, Around * Slant) * figure.Figure.Footprint * PerWorldUnit;
        sign.Place = new(0, (figure.DamageInfoPosition.Y - Point.Y) * PerWorldUnit);
    }
}
