// a namespace of its own, since most code means a thing in a battle by this name
namespace Vendral.Toolkit.Model;

/// <summary>A record that lives inside the settings that hold it.</summary>
public abstract class Entity : EntityBase<Entity>
{
    protected override string Family => "Entity";
}
