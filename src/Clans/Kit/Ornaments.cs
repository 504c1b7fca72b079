using Vendral.GameCore.UI;

namespace Vendral.Clans.Kit;

/// <summary>A face that now and then turns into a gear: it can be changed.</summary>
[SharesNames]
public sealed class ProfileIconView : Component
{
    const float QuarterTurn = -90;

    readonly Fade iconGroup = null!;
    readonly Fade gearGroup = null!;
    readonly Node gearView = null!;
    readonly float pauseTime = 2;
    readonly float gearTime = .4f;
    readonly float switchTime = .2f;

    protected override void Enabled()
    {
        (iconGroup.Alpha, gearGroup.Alpha) = (1, 0);
        SwitchLater(toGear: true);
    }

    protected override void Disabled() => Tween.Stop(this);

    void SwitchLater(bool toGear) => Tween.Later(this, pauseTime, () => Switch(toGear)).On(Loop.Real);

    void Switch(bool toGear)
    {
        iconGroup.FadeTo(toGear ? 0 : 1, Math.Min(switchTime, pauseTime));
        gearGroup.FadeTo(toGear ? 1 : 0, Math.Min(switchTime, pauseTime));
        if (toGear)
        {
            gearView.Angle = 0;
            gearView.Turn(QuarterTurn, Math.Min(gearTime, pauseTime)).Ease(Ease.OutBack).On(Loop.Real);
        }
        SwitchLater(!toGear);
    }
}

/// <summary>Copies of one label that pass from right to left without end.</summary>
public sealed class NewMessagesLineAnimator : Component
{
    /// <summary>Hangs from the left, and is as wide as its content.</summary>
    readonly Node itemTemplate = null!;
    readonly int itemsCount = 6;
    readonly float spacing = 12;

    /// <summary>By how many of the line's widths an item has left it before it comes again.</summary>
    readonly float overflow = 1;
    readonly float speed = 100;
    readonly List<Node> items = [];

    protected override void Started()
    {
        for (var i = 0; i < itemsCount; i++)
            items.Add(itemTemplate.Copy(Node));
        items.ForEach(item => item.Active = true);
        itemTemplate.Active = false;
        Layout.Now();
        LineUp(0);
    }

    protected override void Update()
    {
        if (items is not [var first, ..])
            return;
        var x = first.Place.X - Loop.Real.Delta * speed;
        if (x + first.Size.X < -Node.Size.X * overflow)
        {
            x += first.Size.X + spacing;
            items.RemoveAt(0);
            items.Add(first);
        }
        LineUp(x);
    }

    void LineUp(float x)
    {
        foreach (var item in items)
        {
            item.Place = new(x, item.Place.Y);
            x += item.Size.X + spacing;
        }
    }
}

/// <summary>Spins clockwise.</summary>
public sealed class VNClansRotator : Component
{
    /// <summary>In degrees a second.</summary>
    readonly float speed = 270;

    protected override void Update() => Node.Angle -= speed * Loop.Real.Delta;
}
