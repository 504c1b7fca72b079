namespace Vendral.Clans.Kit;

/// <summary>Beside a button: clicks pass through it while it cannot be used.</summary>
public sealed class ButtonRaycastTargetSwitcher : Component
{
    protected override void Update() => Node.Need<Graphic>().Touchable = Node.Need<Button>().Interactable;
}

/// <summary>Colours a label by the state of a toggle.</summary>
[SharesNames]
public sealed class ToggledLabel : Component
{
    readonly Colour inactiveColor = Colour.Parse("#382E28");
    readonly Colour activeColor = Colour.Parse("#8D2109");
    readonly Toggle toggle = null!;
    readonly Label textLabel = null!;

    protected override void Created()
    {
        Show(toggle.Checked);
        toggle.Changed += Show;
    }

    void Show(bool isOn) => textLabel.Colour = isOn ? activeColor : inactiveColor;
}

/// <summary>Switches objects with a toggle, from its first change on.</summary>
[SharesNames]
public sealed class ToggledObjectsGroup : Component
{
    readonly Toggle toggle = null!;
    readonly List<Node> toggledObjects = [];

    protected override void Created() => toggle.Changed += isOn => toggledObjects.ForEach(node => node.Active = isOn);
}
