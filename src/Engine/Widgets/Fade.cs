namespace Vendral.Engine;

/// <summary>Fades all of its object as one, and can take it out of the player's reach.</summary>
public sealed class Fade : Component, IDrawGroup
{
    bool interactable = true;

    public float Alpha { get; set; } = 1;
    public bool AsOne { get; set; } = true;

    /// <summary>Off: the controls below show themselves as disabled.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            foreach (var control in Node.Below<Control>(true))
                control.Refresh();
        }
    }

    /// <summary>Off: the pointer reaches what lies behind. Alpha 0 alone does not do that.</summary>
    public bool Touches { get; set; } = true;
}

/// <summary>Cuts off what leaves its rectangle.</summary>
public sealed class Mask : Component, IDrawGroup
{
    public float Radius;

    /// <summary>How far inside the rectangle the cut runs.</summary>
    public float Inset;

    ClipShape? IDrawGroup.Clip => new ClipShape(Node.Rect.Grow(-Inset), Radius);
}
