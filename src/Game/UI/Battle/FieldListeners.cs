using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Lies unseen over the battlefield and tells where in the world it was tapped.</summary>
public class CastSkillListener : Image, IClick, IAtOnce
{
    readonly LazyInject<CamerasController> cameras = new();
    readonly Subject<Vector2> onClick = new();
    KeyPoint[] keyPoints = [];

    public Observable<Vector2> OnClick => onClick;

    /// <summary>The point of the world under the pointer; null while that is outside the battlefield.</summary>
    public Vector2? Pointed =>
        Node.WorldRect.Contains(Input.Pointer) ? cameras.Value.Main.ToWorld(Input.Pointer) : null;

    /// <summary>The same, or the place to which keys have gone since the pointer was moved.</summary>
    public Vector2? Aimed => Array.Find(keyPoints, key => key.IsAimed)?.Point ?? Pointed;

    /// <summary>The places that keys can tap here.</summary>
    public void OfferToKeys(IEnumerable<Vector2> places)
    {
        Array.ForEach(keyPoints, key => key.Node.Destroy());
        keyPoints = [.. places.Select(place => KeyPoint.Put(this, place))];
    }

    public void Click(PointerEvent e) => Tapped(cameras.Value.Main.ToWorld(e.Place));

    protected virtual void Tapped(Vector2 point) => onClick.OnNext(point);
}

/// <summary>Tells taps on figures with an ultimate skill from all other taps on the battlefield.</summary>
public sealed class SpawnBuildingsListener : CastSkillListener
{
    /// <summary>So far beside a figure, in the world's units, a tap still means it.</summary>
    const float Slack = .3f;

    readonly Subject<UnitViewController> onUnitClick = new();
    readonly Dictionary<UnitViewController, KeyPoint> stars = [];
    Filter? units;
    Func<Vector2, bool> isMeantForCard = _ => false;
    Func<UnitViewController?> findCalled = () => null;

    /// <summary>On a figure whose skill is ready.</summary>
    public Observable<UnitViewController> OnUnitClick => onUnitClick;

    /// <summary>The player's figures whose ultimate skill a tap would fire.</summary>
    public IEnumerable<UnitViewController> ReadyUnits =>
        Figures.Where(figure => figure.CanActivateManualSkill(figure.Entity.World));

    IEnumerable<UnitViewController> Figures => units?.Select(FigureOf).OfType<UnitViewController>() ?? [];

    /// <summary>One of the player's figures over which a star is seen.</summary>
    /// <param name="last">The one that is found again for as long as it can be.</param>
    public UnitViewController? FindStarred(UnitViewController? last) =>
        Figures.Where(figure => figure.Star != null).MaxBy(figure => figure == last);

    /// <param name="isMeantForCard">Of a place of the world that was tapped: no figure before it takes that, only its star.</param>
    /// <param name="findCalled">The figure with a star whose words are tapped.</param>
    public void Init(World world, Func<Vector2, bool> isMeantForCard, Func<UnitViewController?> findCalled) =>
        (units, this.isMeantForCard, this.findCalled) = (
            world.Filter([typeof(PlayerTag), typeof(UnitController)], typeof(DeadTag)),
            isMeantForCard,
            findCalled
        );

    /// <summary>The figure at a place of the world whose ultimate skill cannot begin yet.</summary>
    public UnitViewController? FindWaiting(Vector2 point) =>
        Find(Figures.Where(figure => figure.HasManualSkill), point);

    /// <summary>Keys reach each star.</summary>
    protected override void Update()
    {
        if (units == null)
            return;
        foreach (var unit in units)
            if (FigureOf(unit) is { Star: { } star } figure && !stars.ContainsKey(figure))
                stars[figure] = KeyPoint.Put(this, star.Centre);
        foreach (var (figure, key) in stars)
            if (!figure.Gone && figure.Star is { } star)
                key.Point = star.Centre;
            else
            {
                key.Node.Destroy();
                stars.Remove(figure);
            }
    }

    protected override void Tapped(Vector2 point)
    {
        // a star may hang before others' faces
        var called = findCalled();
        var starred = ReadyUnits.Where(figure => figure == called || figure.Star?.Contains(point) == true);
        var pointed = starred.MinBy(figure => Vector2.Distance(figure.Star!.Value.Centre, point));
        if ((pointed ?? (isMeantForCard(point) ? null : Find(ReadyUnits, point))) is { } ready)
            onUnitClick.OnNext(ready);
        else
            base.Tapped(point);
    }

    static UnitViewController? FigureOf(Entity unit) => (unit.Get<UnitController>().View as UnitView)?.Figure;

    /// <summary>Figures overlap in a fight, so those that could do nothing with the tap do not take it.</summary>
    static UnitViewController? Find(IEnumerable<UnitViewController> figures, Vector2 point) =>
        figures
            .Where(figure => figure.GetSize().Grow(Slack).Contains(point))
            .MinBy(figure => Vector2.Distance(figure.GetSize().Centre, point));
}
