using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>The player's hand and the card that comes next. It also fires the ultimate skill of a tapped figure.</summary>
public sealed class SpawnBuildingsContainer : Component
{
    readonly SpawnBuildingController[] listOfBuildings = [];
    readonly CardFace nextUnitContainer = null!;
    readonly Subject<Objection> onObjection = new();

    /// <summary>
    /// Seconds after a tap on a card that is too dear in which a tap on a place plays it, if there is mana for it by then.
    /// </summary>
    readonly float patience;
    readonly LazyInject<TutorialController> tutorial = new();
    IRouter router = null!;
    CardPlacement placement = null!;
    int choosenSlotId;

    /// <summary>Which the player wanted last and could not pay.</summary>
    SpawnBuildingController? tooDear;
    double wantedUntil = double.NegativeInfinity;

    public CardHand Hand { get; private set; } = null!;

    /// <summary>A figure was dropped where it cannot begin.</summary>
    public Observable<Objection> OnObjection => onObjection;

    /// <summary>Of the first place, where a lesson about the mine would deal it.</summary>
    public bool MineIsReady => listOfBuildings[0].IsActive;

    /// <summary>The player has chosen a card that he still cannot pay.</summary>
    public bool LacksMana => tooDear?.IsEnoughMana() == false;

    /// <summary>He has just done so, and now there is mana for it.</summary>
    bool IsPaidLate => tooDear is { IsActive: true } && Loop.Real.Now < wantedUntil;

    public void Init(
        ArmyInfo army,
        CardPlacement placement,
        SpawnBuildingsListener listener,
        IRouter router,
        CompositeDisposable disp
    )
    {
        (Hand, this.placement, this.router) = (new(army), placement, router);
        foreach (var (id, slot) in listOfBuildings.Index())
        {
            slot.Init(Hand.Cards[id], placement);
            slot.OnClick.Subscribe(_ => Toggle(id)).AddTo(disp);
            slot.OnDrag.Subscribe(_ => OpenSpawnBuildingScreen(id)).AddTo(disp);
            slot.OnDrop.Subscribe(_ => Drop()).AddTo(disp);
            slot.OnRefuse.Subscribe(_ => (tooDear, wantedUntil) = (slot, Loop.Real.Now + patience)).AddTo(disp);
        }
        nextUnitContainer.Show(Hand.Next);
        listener.OnUnitClick.Subscribe(OpenStartSkillScreen).AddTo(disp);
        router.CurrentRout.Subscribe(_ => ShowChoice()).AddTo(disp);
        DI.Need<BattleManager>().OnChangeCard.Subscribe(_ => ChangeCard()).AddTo(disp);
    }

    /// <summary>Null while the hand holds no such card.</summary>
    public UIButton? FindButton(string unitId) => FindSlot(unitId)?.Button;

    public void SetInactiveStateMine() => FindSlot(CardKeys.Inkwell)?.SetInactiveStateForTutor();

    /// <summary>Chooses the card of a place, also while another one is chosen.</summary>
    public void OpenSpawnBuildingScreen(int index)
    {
        if (IsChosen(index))
            return;
        choosenSlotId = index;
        router.OpenOverBattle(
            RoutKeys.Battle.spawnBuilding,
            (RoutArgKeys.Battle.SpawnBuilding.buildingData, Hand.Cards[index])
        );
    }

    /// <summary>A tap on this place of the world is meant for a card, though none stands chosen.</summary>
    public bool IsCardWanted(Vector2 place) =>
        IsPaidLate ? placement.Fits(tooDear.Needed().Data, place) : LacksMana && placement.PointAt(place) is (_, true);

    /// <param name="tapped">At the pointer.</param>
    public bool TryPlayWanted(Vector2 tapped)
    {
        if (!IsPaidLate || !IsCardWanted(tapped))
            return false;
        var card = tooDear.Needed();
        OpenSpawnBuildingScreen(Array.IndexOf(listOfBuildings, card));
        // a warning is to be seen first
        if (!placement.WouldShut(card.Data, tapped))
            Drop();
        return true;
    }

    /// <summary>The keys from 1 on do what a click on a card does, and as little as that where something lies over it.</summary>
    protected override void Update()
    {
        // who reaches for a card just as a lesson comes gets his card
        Node.Need<Canvas>().On = tutorial.Value.IsExplaining;
        for (var id = 0; id < listOfBuildings.Length; id++)
            if (
                Input.Pressed(Key.Digit1 + id)
                && listOfBuildings[id] is var slot
                && Input.Hit(slot.Node.WorldRect.Centre)?.Node.Above<SpawnBuildingController>() == slot
            )
                slot.Button.Keyed(new(Key.Enter));
    }

    SpawnBuildingController? FindSlot(string unitId) => Array.Find(listOfBuildings, slot => slot.Data.Id == unitId);

    bool IsChosen(int id) => id == choosenSlotId && router.CurrentRout.Value is SpawnBuildingCanvas;

    void Toggle(int id)
    {
        if (!IsChosen(id))
            OpenSpawnBuildingScreen(id);
        else if (!Input.IsSecondClick)
            router.CloseOverlay();
    }

    void Drop()
    {
        if ((router.CurrentRout.Value as SpawnBuildingCanvas)?.Drop() is { } objection)
            onObjection.OnNext(objection);
    }

    void ShowChoice()
    {
        tooDear = null;
        (router.CurrentRout.Value as SpawnBuildingCanvas)?.Barred = onObjection.OnNext;
        foreach (var (id, slot) in listOfBuildings.Index())
            slot.SetChosen(IsChosen(id));
    }

    void ChangeCard()
    {
        Hand.Change(choosenSlotId);
        listOfBuildings[choosenSlotId].Init(Hand.Cards[choosenSlotId], placement);
        listOfBuildings[choosenSlotId].Deal();
        nextUnitContainer.Show(Hand.Next);
    }

    public void OpenStartSkillScreen(UnitViewController unitView)
    {
        if (unitView.IsNeedToShowCastScreen())
            router.OpenOverBattle(RoutKeys.Battle.castSkill, (RoutArgKeys.Battle.CastSkill.unitView, unitView));
        else
            unitView.ActivateManualSkill(Vector2.Zero, 0);
    }
}
