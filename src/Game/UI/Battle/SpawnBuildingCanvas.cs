using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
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
    readonly AddressableSpriteView buildingImage = null!;
    readonly UIButton cancelButton = null!;
    readonly Label descriptionText = null!;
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

    readonly List<SpawnBuildingPointController> spawnPointsList = [];
    readonly LazyInject<LocationsController> locations = new();
    CardPlacement placement = null!;
    UnitInfo unitInfo = null!;

    bool IsSkill => unitInfo.MainClass == ClassType.Skill;

    public override async Task Init()
    {
        await base.Init();
        unitInfo = router.GetRoutArgData<UnitInfo>(RoutArgKeys.Battle.SpawnBuilding.buildingData).Needed();
        placement = new(DI.Need<IGameSystems>().World);
        aim.Init(unitInfo, locations.Value.Lines);
        SpawnBuildingPoints();
        var heading = unitInfo.SubClass switch
        {
            _ when !IsSkill => spawnPointsList.Count > 0 ? unitKey : noPlaceKey,
            ClassType.Arrows => everywhereKey,
            ClassType.Bomb or ClassType.HealingPotion => throwKey,
            _ => abilityKey,
        };
        descriptionText.Localize(heading);
        buildingImage.SetSprite(unitInfo.Data.Needed().Data.GetComponent<DescriptionComponent>()?.PortraitAsset);
        cancelButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        castSkillListener.OnClick.Subscribe(IsSkill ? Cast : ExplainPointAhead).AddTo(disp);
    }

    /// <summary>The card was dragged here: it is played at the pointer, or else goes back into the hand.</summary>
    /// <returns>The building point at the pointer, where that is not open yet and the figure stands on another one.</returns>
    public Vector2? Drop()
    {
        var ahead = default(Vector2?);
        if (castSkillListener.Pointed is { } pointed)
        {
            if (IsSkill)
                Cast(pointed);
            else if (NearestPoint(pointed) is { } point)
            {
                ahead = PointAhead(pointed);
                SpawnBuilding(point.Line, point.Point);
            }
        }
        GoBack();
        return ahead;
    }

    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key == TutorialTriggerKey.SelectLine ? spawnPointsList.Find(p => p.Line == TutorialLine)?.Button : null;

    protected override void Update()
    {
        if (castSkillListener.Pointed is not { } pointed)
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
        if (IsSkill && unitInfo.SubClass != ClassType.Arrows)
            return;
        for (var line = 0; line < locations.Value.Lines.Count; line++)
            foreach (var place in placement.Points(unitInfo, line).Take(IsSkill ? 1 : int.MaxValue))
            {
                var point = spawnBuildingPrefab.Node.Copy(pointsRoot).Need<SpawnBuildingPointController>();
                (point.Line, point.Point) = (line, place);
                point.Own(point.Button.OnClick.Subscribe(_ => SpawnBuilding(point.Line, place)));
                spawnPointsList.Add(point);
            }
    }

    void Cast(Vector2 tapped)
    {
        if (placement.LineAt(tapped) is >= 0 and var line && placement.CastPoint(unitInfo, line, tapped) is { } point)
            SpawnBuilding(line, point);
    }

    void ExplainPointAhead(Vector2 tapped)
    {
        if (PointAhead(tapped) == null)
            return;
        descriptionText.Localize(aheadKey);
        Feedback.Refuse(descriptionText.Node);
    }

    /// <summary>The building point at a place of the world that is open to towers, but not yet to this figure.</summary>
    Vector2? PointAhead(Vector2 place) =>
        unitInfo.MainClass != ClassType.ProtectiveTower && placement.PointAt(place) is (var point, false)
            ? point
            : null;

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
public sealed class SpawnBuildingPointController : FieldMark
{
    const float Bob = 5;

    readonly UIButton button = null!;
    readonly Node arrow = null!;

    public int Line { get; set; }
    public UIButton Button => button;

    protected override void Created() =>
        arrow.MoveY(arrow.Place.Y - Bob, .4f).Ease(Ease.InOutSine).Loop(-1, Loops.Back).On(Loop.Real);
}
