namespace Vendral.Game.Battle.Flow;

/// <summary>One of the parts that a battle scene is made of. They are initialised in the order of their list.</summary>
public abstract class BaseController : Component
{
    public virtual void Init() { }
}
