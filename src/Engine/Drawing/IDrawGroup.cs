namespace Vendral.Engine;

/// <summary>A component that changes how its object and all below it are drawn.</summary>
public interface IDrawGroup
{
    /// <summary>Fades all of it as one picture.</summary>
    float Alpha => 1;

    /// <summary>Off where nothing of it overlaps: then each thing is faded by itself, which costs nothing.</summary>
    bool AsOne => true;

    /// <summary>Cuts off what lies outside, in the object's own units measured from its pivot.</summary>
    ClipShape? Clip => null;
}
