using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>What stands in a <see cref="HubPlace"/>: the way to one part of the game.</summary>
public interface IHubEntry
{
    /// <summary>It has something to offer. Asked in every frame, once the time of its place has come.</summary>
    bool IsPresent => true;

    /// <summary>Each time that the player returns to the main menu, once the time of its place has come.</summary>
    void Init(IRouter router, CompositeDisposable disp);
}

/// <summary>
/// The fixed place of one entry of the main menu. It stays empty until its time, and then the entry drops in, once and for
/// good: no other balance and no lost progress takes it away again.
/// </summary>
public sealed class HubPlace : Component
{
    const float DropHeight = 18;
    const float DropTime = .7f;

    /// <summary>Without one the entry alone decides.</summary>
    readonly Attraction? opens;

    readonly LazyInject<ICommonConditionManager> conditions = new();
    readonly LazyInject<GameState> state = new();
    readonly LazyInject<IRouter> router = new();

    /// <summary>Null before its time.</summary>
    IHubEntry? entry;
    bool isNew;

    Node Body => Node.Children[0];

    public void Init(CompositeDisposable disp)
    {
        if (Node.Children.Count == 0)
            return;
        Body.Active = false;
        var isOpen =
            opens is not { } attraction
            || conditions.Value.IsOpen(attraction)
            || state.Value.HubState.HasMet(Node.Name);
        entry = isOpen ? Body.Need<IHubEntry>() : null;
        entry?.Init(router.Value, disp);
        Show();
    }

    protected override void Update()
    {
        Show();
        if (isNew && !router.Value.IsLoadingActive)
            DropIn();
    }

    void Show()
    {
        if (entry == null || entry.IsPresent == Body.Active)
            return;
        Body.Active = !Body.Active;
        if (Body.Active && state.Value.HubState.Meet(Node.Name))
            (isNew, Body.Scale) = (true, default);
    }

    void DropIn()
    {
        isNew = false;
        var rest = Body.Place;
        Body.Place += new Vector2(0, DropHeight);
        Body.Grow(1, DropTime / 3).Ease(Ease.OutBack).On(Loop.Real);
        Body.Move(rest, DropTime).Ease(Ease.OutBounce).On(Loop.Real);
    }
}
