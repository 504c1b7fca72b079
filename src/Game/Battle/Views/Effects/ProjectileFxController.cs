using R3;
using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Plays an effect that stands at its place, and gives it back when it is over.</summary>
public interface IProjectileFxController
{
    IEnumerable<Emitter> Particles { get; }

    /// <param name="entity">Goes with the effect.</param>
    void InjectPlay(Entity entity);

    void ReleaseAsset();
}

/// <summary>Whoever switches an effect off, ends it: it goes back to its pool, once for each use.</summary>
public abstract class FxController : Component, IProjectileFxController
{
    readonly LazyInject<BattleVfxController> vfxController = new();
    readonly Subject<Unit> onFinishPlay = new();
    double end;
    bool isOut;

    public IEnumerable<Emitter> Particles => field ??= [.. Node.Below<Emitter>(true)];

    /// <summary>Its time has run out; one that is ended early says nothing.</summary>
    public Observable<Unit> OnFinishPlay => onFinishPlay;

    protected Entity Entity { get; private set; }

    public void InjectPlay(Entity entity)
    {
        Entity = entity;
        entity.Set(new FxView(this));
        isOut = true;
        end = Loop.Scaled.Now + (Begin() ?? float.PositiveInfinity);
    }

    public void ReleaseAsset()
    {
        if (!isOut)
            return;
        isOut = false;

        End();
        Entity.Remove<FxView>();
        if (Entity.Exists)
            Entity.Tag<Destroy>();
        vfxController.Value.ReleaseInstance(Node);
    }

    /// <summary>Answers how many seconds it lasts; null for as long as nobody ends it.</summary>
    protected abstract float? Begin();

    protected virtual void End() { }

    protected override void LateUpdate()
    {
        if (!isOut || Loop.Scaled.Now < end)
            return;
        onFinishPlay.OnNext(default);
        ReleaseAsset();
    }

    protected override void Disabled() => ReleaseAsset();
}

/// <summary>Particles for a time.</summary>
public sealed class ProjectileFxController : FxController
{
    /// <summary>Whom a sign without an end of its own marks, as slowed or stunned: it goes when he falls.</summary>
    Entity marked;

    /// <summary>Seconds. Without them it lasts as long as its particles, and without particles that end, for ever.</summary>
    public float? TimePlay { get; set; }

    ViewController[] Views => field ??= [.. Node.Below<ViewController>(true)];

    protected override float? Begin()
    {
        if (TimePlay is not > 0)
            TimePlay = Particles.Any(p => p.Loops) ? null : Particles.Max(p => (float?)p.Length + p.Lasts.Y);
        if (Node.Above<UnitViewController>() is { } unit)
        {
            foreach (var view in Views)
                view.InjectActivation(unit);
            marked = TimePlay == null ? unit.Entity : default;
        }
        return Entity.Try<Duration>(out var duration) ? duration : TimePlay;
    }

    protected override void LateUpdate()
    {
        if (marked.IsDead())
            ReleaseAsset();
        else
            base.LateUpdate();
    }

    protected override void End()
    {
        marked = default;
        foreach (var view in Views)
            view.Disable();
    }
}

/// <summary>A ray from its own place to whom it strikes.</summary>
public sealed class BeamShotFXController : FxController
{
    const float Duration = 0.4f;

    /// <summary>The ray reaches a little beyond both ends.</summary>
    const float Overlap = 0.5f;

    /// <summary>One unit long, to the right.</summary>
    readonly Node line = null!;

    /// <summary>Where it begins.</summary>
    readonly Emitter[] hit = [];

    /// <summary>All along it.</summary>
    readonly Emitter[] lineParticles = [];

    protected override float? Begin()
    {
        var start = Entity.Get<Position>().Value;
        var target = Entity.Get<Invoker>().Get<BeamComponent>().Target;
        var way = (target.Try<Position>(out var place) ? place.Value : start) - start;
        line.World = start + way / 2;
        line.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        line.Scale = new(way.Length() + Overlap, 1);
        foreach (var emitter in hit)
            emitter.Node.World = start;
        foreach (var emitter in lineParticles)
        {
            (emitter.Node.World, emitter.Node.Angle) = (line.World, line.Angle);
            emitter.Area.X = line.Scale.X;
        }
        return Duration;
    }
}
