using Vendral.GameCore.Core;

namespace Vendral.Game.Blueprints;

/// <summary>
/// One piece of a blueprint: what an author says about a stat, a task, a tag. One object serves every entity, so it
/// keeps nothing of them. Overrides find it by its id.
/// </summary>
public abstract class Component : ScriptableEntity
{
    /// <summary>A copy that is known as the original was.</summary>
    public override ScriptableEntity Clone()
    {
        var copy = base.Clone();
        copy.RemoveCloneSuffix();
        return copy;
    }
}
