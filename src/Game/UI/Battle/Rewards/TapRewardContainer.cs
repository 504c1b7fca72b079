using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>What fallen enemies drop, and the player gets only by tapping it in time. Found in the root "core".</summary>
public sealed class TapRewardContainer : Component, ITapRewardContainer, ITutorialTarget, IDisposable
{
    /// <summary>Of a unit's place, above the ground.</summary>
    const float BodyHeight = 1.05f;

    /// <summary>How far beside the fallen a drop may begin, in units of the interface; the best place first.</summary>
    static readonly float[] asides = [0, 24, -24, 48, -48, 72, -72];

    /// <summary>Of a drop, and of a figure from its feet to its face.</summary>
    const float Width = 22;
    const float FigureHeight = 44;

    /// <summary>In the world's units, between a drop and a figure with a star.</summary>
    const float Gap = .1f;

    /// <summary>Drops hop towards it, and so away from the edges.</summary>
    readonly Node magnetPoint = null!;
    readonly TapRewardItem dropTemplate = null!;

    readonly LazyInject<CamerasController> cameraManager = new();
    readonly LazyInject<CrowdController> crowd = new();
    readonly LazyInject<CurrencyMultiplyManager> currencyManager = new();
    readonly LazyInject<IUnitsRewardContainer> rewardContainer = new();
    readonly LazyInject<RewardPanel> rewardPanel = new();
    readonly LazyInject<BattleRewardConfig> rewardConfig = new();
    readonly List<TapRewardItem> tapItems = [];
    readonly Subject onCollect = new();
    readonly CompositeDisposable disp = [];
    CurrenciesViewConfig config = null!;
    FieldSpace? space;
    Vector2 lastRewardPos = new(20, 20);

    /// <summary>The player has tapped one.</summary>
    public Observable<Unit> OnCollect => onCollect;

    /// <summary>Something lies there that will soon be gone.</summary>
    public bool IsFading => tapItems.Exists(drop => drop.IsFading);

    /// <summary>The oldest one, once it lies still.</summary>
    public TapRewardItem? Landed =>
        tapItems is [{ HasLanded: true } drop, ..] && FindPlaceBesideStars(drop) == null ? drop : null;

    /// <summary>For each battle. What is not tapped when the end screen comes is gone.</summary>
    public void Init(CurrenciesViewConfig config, BattleManager battleManager, FieldSpace space)
    {
        (this.config, this.space) = (config, space);
        battleManager.OnEnemiesDead.Subscribe(Clear).AddTo(disp);
        DI.Add<ITapRewardContainer>(this, "core");
    }

    public void CreateTapItem(TapChanceData data, Vector2 position)
    {
        // along the lane at its feet, where it hides no faces
        var ground = cameraManager.Value.WorldToScreenPoint(position - new Vector2(0, BodyHeight));
        var magnet = magnetPoint.World with { Y = ground.Y };
        var start = FindStart(space.Needed(), ground, magnet);
        var drop = dropTemplate.Node.Copy(Node).Need<TapRewardItem>();
        tapItems.Add(drop);
        drop.Own(drop.OnClick.Subscribe(() => Collect(drop)));
        drop.Own(drop.OnComplete.Subscribe(() => Remove(drop)));
        drop.StartJumpAnimation(start, magnet);
        drop.Init(config, data);
    }

    public void SetLastReward(Vector2 position) => lastRewardPos = position;

    /// <summary>The oldest drop, or one of iron that is made for it. It waits for as long as the player needs.</summary>
    public UIButton? GetTriggerTarget(TutorialTriggerKey key)
    {
        if (tapItems.Count == 0)
            CreateTapItem(
                rewardConfig.Value.TapChances.Find(c => c.Type == CurrencyType.Battle)
                    ?? new TapChanceData().SetData(CurrencyType.Battle, value: 1, liveTime: 30),
                lastRewardPos
            );
        var drop = tapItems.FirstOrDefault();
        drop?.StopTimer();
        return drop?.GetTriggerTarget(key);
    }

    /// <summary>From now on all that lie there wait for ever.</summary>
    public void StopTimers() => tapItems.ForEach(drop => drop.StopTimer());

    public void Dispose()
    {
        disp.Clear();
        Clear();
    }

    /// <summary>
    /// A click would mean two things where one lies on a figure with a star. It never leaves from under the pointer, or the
    /// click that was meant for it would fire the star.
    /// </summary>
    protected override void Update()
    {
        foreach (var drop in tapItems)
            if (drop is { HasLanded: true, IsPointedAt: false } && FindPlaceBesideStars(drop) is { } place)
                drop.MoveOn(place);
    }

    /// <summary>
    /// Null for one that lies on none, or if the lane is full. Behind the figures there is more room than before them,
    /// where they would meet it again.
    /// </summary>
    Vector2? FindPlaceBesideStars(TapRewardItem drop)
    {
        var (camera, seen) = (cameraManager.Value.Main, drop.Node.WorldRect);
        var area = Rect.Between(camera.ToWorld(seen.Low), camera.ToWorld(seen.High));
        if (crowd.Value.FindStarred(area) == null)
            return null;
        foreach (var isBehind in (bool[])[true, false])
        {
            var place = area;
            while (FindTaken(place) is { } taken)
                place = place with { X = isBehind ? taken.Left - place.Width - Gap : taken.Right + Gap };
            if (camera.Seen.Left <= place.Left && place.Right <= camera.Seen.Right)
                return drop.Node.World + camera.ToScreen(place.Low) - seen.Low;
        }
        return null;

        Rect? FindTaken(Rect place) => crowd.Value.FindStarred(place) ?? FindOther(place);

        Rect? FindOther(Rect place)
        {
            foreach (var other in tapItems)
                if (
                    other != drop
                    && area.Move(camera.ToWorld(other.Landing) - camera.ToWorld(drop.Node.World)) is var taken
                    && taken.Overlaps(place)
                )
                    return taken;
            return null;
        }
    }

    /// <summary>So that it comes to lie on nobody, and on no other drop, if there is such a place.</summary>
    Vector2 FindStart(FieldSpace space, Vector2 ground, Vector2 magnet)
    {
        foreach (var aside in asides)
        {
            var start = ground + new Vector2(aside * Canvas.Scale, 0);
            var (_, end) = TapRewardItem.Hops(start, magnet);
            var place = space.Node.ToLocal(end);
            if (
                !space.HasFace(new(place.X - Width / 2, place.Y - Width / 2, Width, FigureHeight))
                && tapItems.TrueForAll(drop => Vector2.Distance(drop.Landing, end) > Width * Canvas.Scale)
            )
                return start;
        }
        return ground;
    }

    void Collect(TapRewardItem drop)
    {
        var (type, value) = (drop.Data.Type, drop.Data.Value);
        var place = cameraManager.Value.Main.ToWorld(drop.Node.World);
        Remove(drop);
        currencyManager.Value.SetCurrency(type, value);
        rewardContainer.Value.CreateInfoItem([(type, value)], place, false);
        rewardPanel.Value.StartView(type.ConvertCurrency(), value, place);
        Feedback.Play(SfxKeys.Of(type));
        onCollect.OnNext();
    }

    void Remove(TapRewardItem drop)
    {
        tapItems.Remove(drop);
        drop.Node.Destroy();
    }

    void Clear()
    {
        while (tapItems.Count > 0)
            Remove(tapItems[^1]);
    }
}
