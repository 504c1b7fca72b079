using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>
/// Lets the player drag cards out of a list: sideways at once, upwards when the list ends. Until then it scrolls, and goes
/// back when he takes the card on towards the team. Under one that the team cannot take it scrolls all the way.
/// </summary>
[SharesNames]
public sealed class CardDrag : Component, IDrag
{
    /// <summary>Virtual pixels above the list, short of the team. Who stays below has only scrolled, slowly or fast.</summary>
    const float Away = 60;
    const float ReturnTime = .2f;

    readonly Subject<CollectionItem> onLifted = new();
    readonly Subject<Vector2> onDropped = new();

    /// <summary>Lies under the pointer. Null between the cards, where only the list can be pulled.</summary>
    CollectionItem? pressed;

    /// <summary>The copy that goes with the pointer.</summary>
    Node? lifted;

    /// <summary>The height of the list before it was pulled; null when it has not been, or has gone back.</summary>
    float? start;

    public Observable<CollectionItem> OnLifted => onLifted;

    /// <summary>The place of the screen at which the lifted card was let go.</summary>
    public Observable<Vector2> OnDropped => onDropped;

    Scroll List => Node.Above<Scroll>().Needed();

    bool IDrag.Takes(Vector2 direction) => pressed != null;

    void IDrag.Ready(PointerEvent e) => pressed = Input.Hit(e.Place)?.Node.Above<CollectionItem>();

    void IDrag.Begin(PointerEvent e)
    {
        List.Begin(e);
        var isPull = Math.Abs(e.Delta.X) <= Math.Abs(e.Delta.Y);
        start = isPull ? List.Content.Place.Y : null;
        if (isPull)
            return;
        if (pressed is { CanBeDragged: false } refused)
            Feedback.Refuse(refused.Node);
        Lift();
    }

    void IDrag.Drag(PointerEvent e)
    {
        var above = e.Place.Y - List.Node.WorldRect.High.Y;
        if (above > 0)
            Lift();
        if (above > Away && lifted != null && start is { } height)
        {
            List.Content.MoveY(height, ReturnTime).On(Loop.Real);
            start = null;
        }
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
