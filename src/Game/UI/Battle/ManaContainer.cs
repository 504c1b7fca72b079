using System.Globalization;
using Vendral.Game.Battle.Flow;

namespace Vendral.Game.UI.Battle;

/// <summary>The player's mana: what he can spend as a number, and a cell for each unit.</summary>
public sealed class ManaContainer : Component
{
    readonly ManaSection[] sections = [];
    readonly Label amountText = null!;
    CardPlacement? placement;
    int? shown;

    public void Init(CardPlacement placement)
    {
        this.placement = placement;
        for (var i = 0; i < sections.Length; i++)
            sections[i].Init(i + 1);
        ChangeStatePoints(placement.Mana);
    }

    protected override void LateUpdate() => ChangeStatePoints(placement?.Mana ?? 0);

    void ChangeStatePoints(float manaAmount)
    {
        foreach (var section in sections)
            section.UpdateSlider(manaAmount);
        var whole = (int)manaAmount;
        if (whole != shown)
            amountText.Text = whole.ToString(CultureInfo.InvariantCulture);
        shown = whole;
    }
}

/// <summary>One unit of mana. It is dim until it is full.</summary>
public sealed class ManaSection : Panel
{
    readonly Style empty = null!;
    float sectionValue;

    /// <param name="value">The mana with which it is full.</param>
    public void Init(float value) => sectionValue = value;

    public void UpdateSlider(float value)
    {
        Share = Math.Clamp(1 - (sectionValue - value), 0, 1);
        State = Share < 1 ? ControlState.Disabled : ControlState.Normal;
    }

    public override void Draw(Pen pen)
    {
        if (Share < 1)
            pen.Box(empty, Node.Rect);
        base.Draw(pen);
    }
}
