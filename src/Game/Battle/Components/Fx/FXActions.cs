using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Shows an effect for each of the selected targets, as long as the skill's <see cref="Duration"/> says. It hangs on a
/// figure and goes with it.
/// </summary>
public abstract class BaseFXActionTask : ActionTask
{
    /// <summary>Nobody tells more of them apart.</summary>
    const int MostAtOnce = 300;

    static readonly Type[] effects = [typeof(FxView)];

    readonly LazyInject<BattleVfxController> vfxController = new();
    Filter? playing;

    protected abstract string? FXAsset { get; }

    /// <summary>The effect marks only a moment, and is left out where the field is crowded.</summary>
    protected virtual bool IsBrief => true;

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        playing ??= world.Filter(effects);
        if (vfxController.OrNull is { } vfx && !(IsBrief && vfx.IsCrowded))
            foreach (var target in skill.Get<SelectedTargets>())
                if (playing.Count < MostAtOnce && FXAsset is { } asset)
                    Play(vfx, asset, invoker, target, skill);
        return true;
    }

    /// <summary>On whom of both the effect hangs, and where it begins; null for the middle of his figure.</summary>
    protected abstract (Entity Carrier, Vector2? Place) GetPlace(Entity invoker, Entity target);

    protected virtual void OnPlayed(Entity effect) { }

    void Play(BattleVfxController vfx, string asset, Entity invoker, Entity target, Entity skill)
    {
        var (carrier, place) = GetPlace(invoker, target);
        var figure = carrier.Try<UnitController>(out var unit) ? unit.Animation?.RenderRoot : null;
        var effect = skill.World.CreateEntity(EntityType.Battle);
        effect.Set(new Invoker(invoker));
        effect.TryCopy<Duration>(skill);
        effect.Set<Position>(place ?? figure?.World ?? carrier.Get<Position>());
        vfx.Play(asset, effect, effect.Get<Position>(), figure);
        OnPlayed(effect);
    }
}

/// <summary>The flash of a shot, where it leaves.</summary>
public sealed class CreateShotFXAction : ActionComponent<CreateShotFXActionTask>
{
    public AttackFXPreset AttackFX { get; init; } = null!;

    protected override CreateShotFXActionTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, AttackFX));
}

public sealed class CreateShotFXActionTask(AttackFXPreset attackFX) : BaseFXActionTask
{
    protected override string? FXAsset => attackFX.Shot;

    protected override (Entity, Vector2?) GetPlace(Entity invoker, Entity target) =>
        (invoker, invoker.Try<AniEventInfo>(out var moment) ? moment.Point : null);
}

/// <summary>What a hit looks like.</summary>
public sealed class CreateHitFXAction : ActionComponent<CreateHitFXActionTask>
{
    public AttackFXPreset AttackFX { get; init; } = null!;

    protected override CreateHitFXActionTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, AttackFX));
}

public sealed class CreateHitFXActionTask(AttackFXPreset attackFX) : BaseFXActionTask
{
    protected override string? FXAsset => attackFX.Hit;

    protected override (Entity, Vector2?) GetPlace(Entity invoker, Entity target) => (target, null);
}

/// <summary>Any effect. It ends when the skill is cancelled.</summary>
public sealed class CreateVFXAction : ActionComponent<CreateVFXActionTask>
{
    public VFXPreset Vfx { get; init; } = null!;

    protected override CreateVFXActionTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Vfx));
}

public sealed class CreateVFXActionTask(VFXPreset vfx) : BaseFXActionTask
{
    readonly List<Entity> playing = [];

    protected override string? FXAsset => vfx.Asset;
    protected override bool IsBrief => false;

    public override void Cancel(Entity invoker, Entity skill, World world)
    {
        foreach (var effect in playing)
            if (effect.Exists)
                effect.Tag<Destroy>();
        playing.Clear();
    }

    protected override (Entity, Vector2?) GetPlace(Entity invoker, Entity target) => (target, null);

    protected override void OnPlayed(Entity effect)
    {
        playing.RemoveAll(static e => !e.Exists);
        playing.Add(effect);
    }
}

/// <summary>Shows the projectile whose skill it is, or hides it.</summary>
public sealed class SetActiveProjectileAction : ActionComponent<SetActiveProjectileActionTask>
{
    public bool IsActive { get; init; }

    protected override SetActiveProjectileActionTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, IsActive));
}

public sealed class SetActiveProjectileActionTask(bool isActive) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (invoker.Try<ProjectileController>(out var projectile))
            projectile.View.SetActiveRender(isActive);
        return true;
    }
}
