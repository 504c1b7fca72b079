using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>One place of the hand. Its card can be tapped or dragged once there is mana for it.</summary>
public sealed class SpawnBuildingController : Component, IDrag, IAtOnce
{
    /// <summary>How far the chosen card stands above the others.</summary>
    const float Lift = 7;

    readonly UIButton button = null!;
    readonly CardFace face = null!;
    readonly Subject onClick = new();
    readonly Subject onDrag = new();
    readonly Subject onDrop = new();
    readonly Subject onRefuse = new();
    CardPlacement? placement;
    bool wasEnough;
    bool isPulled;

    /// <summary>It was pulled, and paid.</summary>
    bool isDragged;

    public UnitInfo Data { get; private set; } = null!;
    public UIButton Button => button;

    /// <summary>It looks ready: neither locked nor too dear.</summary>
    public bool IsActive => !face.IsLocked && IsEnoughMana();

    /// <summary>Tapped, or pulled away; only a card that can be paid tells so.</summary>
    public Observable<Unit> OnClick => onClick;
    public Observable<Unit> OnDrag => onDrag;

    /// <summary>Let go anywhere but on its own place, where it counts as tapped.</summary>
    public Observable<Unit> OnDrop => onDrop;

    /// <summary>There was no mana for it.</summary>
    public Observable<Unit> OnRefuse => onRefuse;

    public void Init(UnitInfo item, CardPlacement placement)
    {
        (Data, this.placement) = (item, placement);
        face.Show(item);
        wasEnough = IsEnoughMana();
        face.ShowMana(placement.Mana);
    }

    public bool IsEnoughMana() => placement != null && placement.IsEnoughMana(Data);

    /// <summary>Grey and with a lock, until the next card comes to this place.</summary>
    public void SetInactiveStateForTutor() => face.IsLocked = true;

    public void SetChosen(bool isChosen)
    {
        if (face.IsChosen == isChosen)
            return;
        face.IsChosen = isChosen;
        Tween.Stop(this);
        var card = button.Node;
        Tween.To(this, () => card.Place, place => card.Place = place, new(0, isChosen ? Lift : 0), .08f).On(Loop.Real);
    }

    /// <summary>A new card springs into its place. It can be played meanwhile.</summary>
    public void Deal() => Bounce(.78f);

    void IDrag.Ready(PointerEvent e) { }

    void IDrag.Begin(PointerEvent e) => (isPulled, isDragged) = (true, TryUse(onDrag));

    void IDrag.Drag(PointerEvent e) { }

    void IDrag.End(PointerEvent e)
    {
        isPulled = false;
        if (isDragged && !Node.WorldRect.Contains(e.Place))
            onDrop.OnNext();
    }

    protected override void Created() => Own(button.OnClick.Subscribe(_ => TryUse(onClick)));

    protected override void LateUpdate()
    {
        if (placement == null)
            return;
        face.ShowMana(placement.Mana);
        if (IsEnoughMana() && !wasEnough)
        {
            Bounce(1.1f);
            // who was a little early still holds it over the field
            if (isPulled)
                isDragged = TryUse(onDrag);
        }
        wasEnough = IsEnoughMana();
    }

    bool TryUse(Subject use)
    {
        if (!IsEnoughMana())
        {
            Feedback.Refuse(Node);
            onRefuse.OnNext();
            return false;
        }
        use.OnNext();
        return true;
    }

    void Bounce(float from)
    {
        Tween.Stop(button.Node);
        button.Node.Scale = new(from);
        button.Node.Grow(1, .2f).Ease(Ease.OutBack).On(Loop.Real);
    }
}
