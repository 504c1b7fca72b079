using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Events;

/// <summary>Tells of a clan event on the landing.</summary>
public abstract class EventCard : Component
{
    /// <summary>With what tries again.</summary>
    public event Block<Block>? OnError;

    protected FragmentsSystem FragmentsSystem { get; private set; } = null!;

    public void Inject(FragmentsSystem fragmentsSystem) => FragmentsSystem = fragmentsSystem;

    /// <summary>False where this is not its event; it is then taken away.</summary>
    public abstract bool UpdateCardWithEvent(ClanEvent? clanEvent);

    /// <summary>Its errors were not shown for a while, so it should try again.</summary>
    public abstract void ExternalCheck();

    protected void ShowError(Block retry) => OnError.SafeInvoke(retry);
}
