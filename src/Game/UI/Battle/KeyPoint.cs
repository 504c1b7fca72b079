namespace Vendral.Game.UI.Battle;

/// <summary>Lets keys tap a place of the battlefield, on the listener round it, as the pointer does everywhere.</summary>
public sealed class KeyPoint : ClickArea
{
    const string Template = "ui/battle/KeyPoint";

    double focusedAt;

    FieldMark Mark => Node.Need<FieldMark>();

    public Vector2 Point
    {
        get => Mark.Point;
        set => Mark.Point = value;
    }

    /// <summary>The player aims at it, and has not moved the pointer since he came here.</summary>
    public bool IsAimed => Input.Focus == Node && focusedAt > Loop.Real.Now - Input.Stillness;

    public static KeyPoint Put(CastSkillListener listener, Vector2 point)
    {
        var key = Templates.Build<KeyPoint>(Template, listener.Node);
        key.Point = point;
        return key;
    }

    public override void Focused()
    {
        base.Focused();
        focusedAt = Loop.Real.Now;
    }

    public override void Click(PointerEvent e) => Node.Above<CastSkillListener>().Needed().Click(e);
}
