using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI;

namespace Vendral.Game.UI.Mine;

/// <summary>The miner and his cart, whose heap shows how full the mine is. On a full cart he sleeps.</summary>
public sealed class MineScene : Component
{
    const float RollWay = 46;
    const float RollTime = .45f;
    const float WheelTurn = -260;
    const float TipAngle = -70;
    const float TipTime = .3f;

    /// <summary>Seconds from one stroke of the pick to the next, and from its beginning to its hit.</summary>
    const float StrokeTime = 1.3f;
    const float WindUp = .26f;

    /// <summary>Seconds. So long the scene waits for its hill, which is large and may still be baking.</summary>
    const float Patience = 3;
    const float FadeTime = .15f;

    /// <summary>As good as nothing, but what is drawn so is made ready.</summary>
    const float Unseen = .01f;

    /// <summary>A single coin shows over the cart's rim.</summary>
    const float LeastHeap = .3f;

    readonly Node cart = null!;
    readonly Node tub = null!;
    readonly Node heap = null!;
    readonly Node[] wheels = [];
    readonly SkeletonView miner = null!;
    readonly Node spill = null!;
    readonly Emitter sparks = null!;
    readonly Emitter snores = null!;

    /// <summary>Where the miner's feet are when he lies on the heap.</summary>
    readonly Vector2 bed;
    (Vector2 Cart, Vector2 Miner, Vector2 MinerScale)? home;
    Look? look;
    bool? isAsleep;
    bool isUnloading;
    float sinceStroke;

    /// <summary>Where the cart tips its coins out.</summary>
    public Node Spill => spill;

    /// <summary>From 0 for an empty mine to 1 for a full one.</summary>
    public float Share { get; set; }

    (Vector2 Cart, Vector2 Miner, Vector2 MinerScale) Home => home ??= (cart.Place, miner.Node.Place, miner.Node.Scale);

    public void Init()
    {
        Tween.StopAll(Node);
        (cart.Place, tub.Angle, isUnloading, isAsleep) = (Home.Cart, 0, false, null);
        (look, miner.Auto) = (Wardrobe.Take(Node, Look.Folder + "miner"), Loop.Real);
    }

    /// <summary>The cart rolls to the end of its rails, tips its heap out and comes back.</summary>
    public void Unload()
    {
        if (isUnloading)
            return;
        isUnloading = true;
        new Sequence(this)
            .Then(Roll(0, 1).Ease(Ease.InQuad))
            .Then(() => Feedback.Play(SfxKeys.coin))
            .Then(tub.Turn(TipAngle, TipTime).Ease(Ease.OutBack))
            .Then(heap.Grow(0, TipTime))
            .Then(tub.Turn(0, TipTime).Ease(Ease.OutBounce))
            .Then(Roll(1, 0))
            .Then(() => isUnloading = false)
            .On(Loop.Real);
    }

    protected override void Enabled() => Appear().Forget();

    async Task Appear()
    {
        var fade = Node.Need<Fade>();
        fade.Alpha = Unseen;
        await Painter.Whole(Patience);
        if (!Gone)
            await fade.FadeTo(1, FadeTime);
    }

    protected override void Update()
    {
        if (!isUnloading)
            heap.Scale = new(1, Share > 0 ? float.Lerp(LeastHeap, 1, Math.Min(Share, 1)) : 0);
        if (isAsleep != Share >= 1)
            SetAsleep(Share >= 1);
        if (isAsleep == false)
            Dig();
    }

    Tween Roll(float from, float to) => Tween.To(this, () => from, RollTo, to, RollTime);

    void RollTo(float share)
    {
        cart.Place = Home.Cart + new Vector2(RollWay * share, 0);
        foreach (var wheel in wheels)
            wheel.Angle = WheelTurn * share;
    }

    void SetAsleep(bool value)
    {
        var isSeen = isAsleep != null;
        (isAsleep, sinceStroke) = (value, WindUp);
        miner.Skeleton.Set(look, value ? "asleep" : null);
        miner.Skeleton.Play(value ? "sleep" : "idle_1", true);
        miner.HasShadow = !value;
        miner.Node.Scale = value ? Vector2.Abs(Home.MinerScale) : Home.MinerScale;
        Tween.Stop(miner.Node);
        var place = value ? bed : Home.Miner;
        if (isSeen)
            miner.Node.Move(place, RollTime).Ease(value ? Ease.OutBack : Ease.OutBounce).On(Loop.Real);
        else
            miner.Node.Place = place;
        if (value)
            snores.Play();
        else
            snores.Stop(clear: true);
    }

    void Dig()
    {
        var before = sinceStroke;
        sinceStroke += Loop.Real.Delta;
        if (before < WindUp && sinceStroke >= WindUp)
            sparks.Play();
        if (sinceStroke < StrokeTime)
            return;
        sinceStroke = 0;
        miner.Skeleton.Play("attack_1", false);
    }
}
