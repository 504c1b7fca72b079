using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows that a unit has come, once it has its view and if the camera sees the place.</summary>
sealed class SpawnEffectSystem : ISystem
{
    /// <summary>The width and height that an effect is taken for.</summary>
    const float Size = 3;

    [With(typeof(UnitSpawnEffect), typeof(UnitController)), Without(typeof(Destroy))]
    readonly Filter spawned = null!;

    readonly LazyInject<BattleVfxController> vfxController = new();
    readonly LazyInject<CamerasController> cameras = new();

    public void Run() => spawned.EachApart(this, static (system, unit) => system.Show(unit));

    void Show(Entity unit)
    {
        var effect = unit.Get<UnitSpawnEffect>().Effect;
        unit.Remove<UnitSpawnEffect>();
        if (IsInSight(unit.Get<Position>()) && effect.Asset is { } asset)
            vfxController.OrNull?.CreateEffect(asset, unit);
    }

    bool IsInSight(Vector2 place) =>
        cameras.OrNull is not { } camera || camera.Main.Sees(new(place.X - Size / 2, place.Y - Size / 2, Size, Size));
}

/// <summary>Lets a fall be seen and heard.</summary>
sealed class DeathEffectSystem : ISystem
{
    [With(typeof(ReceivedDeathBlowTag), typeof(Position))]
    readonly Filter fallen = null!;

    readonly LazyInject<BattleVfxController> vfxController = new();
    readonly LazyInject<ISfxManager> sfxManager = new();

    public void Run() => fallen.EachApart(this, static (system, unit) => system.Show(unit));

    void Show(Entity unit)
    {
        if (unit.Try<DeathFXAsset>(out var look) && look.Effect.Death is { } asset)
            vfxController.OrNull?.CreateEffect(asset, unit);
        if (unit.Try<DeathSfxAsset>(out var sound))
            sfxManager.OrNull?.Play(SfxSource.World, sound.Preset.RandomAsset);
    }
}

/// <summary>Makes effects faster or slower, as soon as they play. The next use of each has its usual speed again.</summary>
sealed class FxLifecycleSystem : ISystem
{
    [With(typeof(FxView), typeof(ChangeFxSpeed))]
    readonly Filter speedToChangeFilter = null!;

    [With(typeof(FxView), typeof(UsualSpeeds))]
    readonly Filter changed = null!;

    void ISystem.Init() =>
        changed.Left += effect => effect.Get<UsualSpeeds>().All.ForEach(usual => usual.Emitter.Speed = usual.Speed);

    public void Run()
    {
        foreach (var effect in speedToChangeFilter)
        {
            var emitters = effect.Get<FxView>().FxController.Particles;
            if (!effect.Has<UsualSpeeds>())
                effect.Set(new UsualSpeeds([.. emitters.Select(e => (e, e.Speed))]));
            foreach (var emitter in emitters)
                emitter.Speed *= effect.Get<ChangeFxSpeed>().Multiplier;
            effect.Remove<ChangeFxSpeed>();
        }
    }

    readonly record struct UsualSpeeds(List<(Emitter Emitter, float Speed)> All);
}

/// <summary>Ends the effects whose entities go, so that none plays on after its battle.</summary>
sealed class FxSimpleDestroySystem : ISystem
{
    [With(typeof(FxView), typeof(Destroy))]
    readonly Filter filter = null!;

    public void Run()
    {
        // ending one ends those that hang on it
        foreach (var effect in filter)
            if (effect.Try<FxView>(out var view))
                view.FxController.ReleaseAsset();
    }
}
