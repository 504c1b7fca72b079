namespace Vendral.Clans.Donations;

/// <summary>The picture of a resource. What it looks like, only the game knows.</summary>
public abstract class ResourceView : Component
{
    /// <summary>Of one whose picture shall not be seen yet to have got these.</summary>
    /// <param name="onTheWay">So many more than are shown belong to the player already.</param>
    public abstract void Show(GameResource resource, double onTheWay = 0);

    /// <summary>Lets one more be heard that has come.</summary>
    public abstract void Receive();
}
