namespace Vendral.Engine;

/// <summary>Something that is drawn where its object is, and can be touched there.</summary>
public abstract class Graphic : Component
{
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Takes the pointer; what lies behind it gets none.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Drawn without colours.</summary>
    public bool Grey { get; set; }

    /// <summary>In the world: one of <see cref="WorldLayers"/>. The interface is drawn in the order of its tree.</summary>
    public string Layer
    {
        get;
        set => (field, LayerIndex) = (value, WorldLayers.Index(value));
    } = WorldLayers.Default;

    internal int LayerIndex { get; private set; }

    /// <summary>In the world: the higher, the later within its layer.</summary>
    public int Order { get; set; }

    /// <summary>
    /// Its pieces cover each other. In a fade they would shine through each other, so it must fade as one picture.
    /// </summary>
    public virtual bool Overlaps => false;

    /// <summary>In the interface: drawn after all that lies on its object.</summary>
    internal virtual bool IsOnTop => false;

    /// <summary>How far lower all that lies on it is drawn, as on a pressed button.</summary>
    public virtual float Sink => 0;

    /// <summary>Draws in own units, measured from the pivot.</summary>
    public abstract void Draw(Pen pen);

    /// <summary>Whether a point inside the rectangle counts as touched.</summary>
    public virtual bool Touches(Vector2 local) => true;
}
