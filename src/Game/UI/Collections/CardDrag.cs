using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>
/// Lets the player drag cards out of a list: sideways at once, upwards when the list ends. Until then it scrolls, and so it
/// does all the way under a card that the team cannot take.
/// </summary>
[SharesNames]
public sealed class CardDrag : Component, IDrag
{
    readonly Subject<CollectionItem> onLifted = new();
    readonly Subject<Vector2> onDropped = new();

    /// <summary>Lies under the pointer. Null between the cards, where only the list can be pulled.</summary>
    CollectionItem? pressed;

    /// <summary>The copy that goes with the pointer.</summary>
    Node? lifted;

    public Observable<CollectionItem> OnLifted => onLifted;

    /// <summary>The place of the screen at which the lifted card was let go.</summary>
    public Observable<Vector2> OnDropped => onDropped;

    Scroll List => Node.Above<Scroll>().Needed();

    bool IDrag.Takes(Vector2 direction) => pressed != null;

    void IDrag.Ready(PointerEvent e) => pressed = Input.Hit(e.Place)?.Node.Above<CollectionItem>();

    void IDrag.Begin(PointerEvent e)
    {
        List.Begin(e);
        if (Math.Abs(e.Delta.X) <= Math.Abs(e.Delta.Y))
            return;
        if (pressed is { CanBeDragged: false } refused)
            Feedback.Refuse(refused.Node);
        Lift();
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (e.Place.Y > List.Node.WorldRect.High.Y)
            Lift();
        lifted?.World = e.Place;
        List.Drag(e);
    }

    void IDrag.End(PointerEvent e)
    {
        List.End(e);
        if (lifted == null)
            return;
        PutDown();
        onDropped.OnNext(e.Place);
    }

    /// <summary>The page closes while the player holds a card.</summary>
    protected override void Disabled() => PutDown();

    /// <summary>Once for each drag.</summary>
    void Lift()
    {
        if (pressed is not { CanBeDragged: true } item)
            return;
        pressed = null;
        List.LetGo();
        // over the whole page
        lifted = item.Node.Copy(Node.Above<UICanvas>().Needed().Node);
        lifted.Need<CollectionItem>().Init(item.Card, isSlot: true);
        Feedback.Play(SfxKeys.cardTurns);
        onLifted.OnNext(item);
    }

    void PutDown()
    {
        lifted?.Destroy();
        lifted = null;
    }
}
