using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle;

/// <summary>Offers the places for the chosen card: points for a figure or tower, lanes for a spell.</summary>
public sealed class SpawnBuildingCanvas : BattleOverlay, ITutorialTarget
{
    const int TutorialLine = 1;

    readonly CastSkillListener castSkillListener = null!;
    readonly SpawnBuildingPointController spawnBuildingPrefab = null!;
    readonly Node pointsRoot = null!;
    readonly CardAim aim = null!;
    readonly Node prompt = null!;
    readonly AddressableSpriteView buildingImage = null!;
    readonly UIButton cancelButton = null!;
    readonly Label descriptionText = null!;
    readonly FieldTips fieldTips = null!;
    readonly LocalizeKey unitKey = new();
    readonly LocalizeKey abilityKey = new();

    /// <summary>Of a spell that strikes all lanes, wherever it is cast.</summary>
    readonly LocalizeKey everywhereKey = new();

    /// <summary>Of one that comes down wherever the player likes.</summary>
    readonly LocalizeKey throwKey = new();

    /// <summary>Said in their place while a card finds no free point.</summary>
    readonly LocalizeKey noPlaceKey = new();

    /// <summary>Said of a point that no figure has reached yet.</summary>
    readonly LocalizeKey aheadKey = new();

    /// <summary>Said of a lane in which a tower stands on the only point for figures.</summary>
    readonly LocalizeKey shutKey = new();

    /// <summary>Said of a lane on which the card's strike would be lost.</summary>
    readonly LocalizeKey nobodyKey = new();

    readonly List<SpawnBuildingPointController> spawnPointsList = [];
    readonly LazyInject<LocationsController> locations = new();
    CardPlacement placement = null!;
    UnitInfo unitInfo = null!;

    /// <summary>Told of a tower that bars a lane, which can be clicked only once no card is chosen.</summary>
    public Action<Objection>? Barred { get; set; }

    bool IsSkill => unitInfo.MainClass == ClassType.Skill;
    bool IsTower => unitInfo.MainClass == ClassType.ProtectiveTower;

    public override async Task Init()
    {
        await base.Init();
        unitInfo = router.GetRoutArgData<UnitInfo>(RoutArgKeys.Battle.SpawnBuilding.buildingData).Needed();
        var world = DI.Need<IGameSystems>().World;
        placement = new(world);
        aim.Init(unitInfo, locations.Value.Lines, world);
        SpawnBuildingPoints();
        castSkillListener.OfferToKeys(
            unitInfo.Aim switch
            {
                SpellAim.Lane => placement.Sites.Select(lane => lane.First()),
                SpellAim.Spot => placement.Sites.SelectMany(lane => lane),
                _ => [],
            }
        );
        var heading = unitInfo.Aim switch
        {
            _ when !IsSkill => spawnPointsList.Count > 0 ? unitKey : noPlaceKey,
            SpellAim.Field => everywhereKey,
            SpellAim.Spot => throwKey,
            _ => abilityKey,
        };
        descriptionText.Localize(heading);
        // a lesson says it in its own words
        prompt.Active = !DI.Need<TutorialController>().IsActive;
        buildingImage.SetSprite(unitInfo.Data.Needed().GetComponent<DescriptionComponent>()?.PortraitAsset);
        cancelButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        castSkillListener.OnClick.Subscribe(Tap).AddTo(disp);
    }

    /// <summary>The card was dragged here: it is played at the pointer, or else goes back into the hand.</summary>
    /// <returns>Why the card is not played at the pointer, even if its figure stands on another point now.</returns>
    public Objection? Drop()
    {
        var objection = default(Objection);
        if (castSkillListener.Pointed is { } pointed)
        {
            objection = FindObjection(pointed);
            if (IsSkill && objection == null)
                Cast(pointed);
            else if (NearestPoint(pointed) is { } point)
                SpawnBuilding(point.Line, point.Point);
        }
        GoBack();
        return objection;
    }

    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key == TutorialTriggerKey.SelectLine ? spawnPointsList.Find(p => p.Line == TutorialLine)?.Button : null;

    protected override void Update()
    {
        if (castSkillListener.Aimed is not { } pointed)
            aim.ShowNothing();
        else if (IsSkill)
            aim.ShowSpell(placement.LineAt(pointed), pointed);
        else if (NearestPoint(pointed) is { } point && (Input.AnyHeld || point.Button.State != ControlState.Normal))
            aim.ShowFigure(point.Point);
        else
            aim.ShowNothing();
    }

    void SpawnBuildingPoints()
    {
        spawnPointsList.ForEach(point => point.Node.Destroy());
        spawnPointsList.Clear();
        if (IsSkill && unitInfo.Aim != SpellAim.Field)
            return;
        for (var line = 0; line < locations.Value.Lines.Count; line++)
            foreach (var place in placement.Points(unitInfo, line).Take(IsSkill ? 1 : int.MaxValue))
            {
                var point = spawnBuildingPrefab.Node.Copy(pointsRoot).Need<SpawnBuildingPointController>();
                // what is said beside it lies over the next one
                point.Node.Index = 0;
                (point.Line, point.Point) = (line, place);
                point.ShutsLane = IsTower && placement.WouldShut(line, place);
                if (!IsSkill && !IsTower)
                    point.ShowHammer();
                point.Own(point.Button.OnClick.Subscribe(_ => SpawnBuilding(point.Line, place)));
                spawnPointsList.Add(point);
            }
    }

    void Cast(Vector2 tapped)
    {
        if (placement.LineAt(tapped) is >= 0 and var line && placement.CastPoint(unitInfo, line, tapped) is { } point)
            SpawnBuilding(line, point);
    }

    void Tap(Vector2 tapped)
    {
        if (FindObjection(tapped) is { } objection)
        {
            Feedback.Play(SfxKeys.refused);
            if (objection.Reason == shutKey)
            {
                GoBack();
                Barred?.Invoke(objection);
            }
            // of a spell the words beside it say that already
            else if (!IsSkill)
                fieldTips.Say(objection);
        }
        else if (IsSkill)
            Cast(tapped);
    }

    Objection? FindObjection(Vector2 place) =>
        IsTower || placement.LineAt(place) is not (>= 0 and var line) ? null
        : IsLost(line) ? new(nobodyKey, place, () => IsLost(line))
        : IsSkill ? null
        : placement.FindShuttingTower(line) is { } tower
            ? new(shutKey, tower, () => placement.FindShuttingTower(line) == tower)
        : placement.PointAt(place) is (var point, false)
            ? new(aheadKey, point, () => placement.PointAt(place) is (_, false))
        : null;

    bool IsLost(int line) => unitInfo.Data.Needed().Data.NeedsTarget && aim.FindsNobody(line);

    void SpawnBuilding(int line, Vector2 position)
    {
        if (!IsCurrent)
            return;
        placement.Place(unitInfo, line, position);
        Feedback.Play(SfxKeys.cardPlaced);
        GoBack();
    }

    /// <summary>Of those on the lane under a point of the world.</summary>
    SpawnBuildingPointController? NearestPoint(Vector2 to)
    {
        var line = placement.LineAt(to);
        var (nearest, least) = (default(SpawnBuildingPointController), float.MaxValue);
        foreach (var point in spawnPointsList)
            if (point.Line == line && Math.Abs(point.Point.X - to.X) is var distance && distance < least)
                (nearest, least) = (point, distance);
        return nearest;
    }
}

/// <summary>A point on which the chosen card can be placed.</summary>
public sealed class SpawnBuildingPointController : FieldMark, IAtOnce
{
    const float Bob = 5;
    const string Hammer = Look.Folder + "hammer";

    readonly UIButton button = null!;
    readonly Node arrow = null!;

    /// <summary>Words beside a barred gate, in place of what invites to the others.</summary>
    readonly Node warning = null!;

    /// <summary>On the lane itself, so that it hides nobody who stands there.</summary>
    readonly Node gate = null!;

    /// <summary>A tower here leaves the lane no point for figures.</summary>
    public bool ShutsLane
    {
        set
        {
            (warning.Active, arrow.Active, button.Target.Needed().Node.Active) = (value, !value, !value);
            gate.MoveTo(DI.Need<LocationsController>("core").Lines[Line].Node);
            (gate.World, gate.Scale, gate.Active) = (Point, new(1), value);
        }
    }

    public int Line { get; set; }
    public UIButton Button => button;

    /// <summary>Over the one that stands where figures can begin, which the spot would cover. It invites enough.</summary>
    public void ShowHammer()
    {
        arrow.Active = false;
        button.Node.Below<SkeletonView>().First().Skeleton.Set(Wardrobe.Take(Node, Hammer));
    }

    protected override void Created() =>
        arrow.MoveY(arrow.Place.Y - Bob, .4f).Ease(Ease.InOutSine).Loop(-1, Loops.Back).On(Loop.Real);

    protected override void Disabled() => gate.Active = false;

    protected override void Destroyed() => gate.Destroy();
}
