using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Makes a sound on the battlefield.</summary>
public sealed class CreateSfxAction : ActionComponent<CreateSfxTask>
{
    public SFXPreset SfxPreset { get; init; } = null!;

    protected override CreateSfxTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, SfxPreset));
}

public sealed class CreateSfxTask(SFXPreset preset) : ActionTask
{
    readonly LazyInject<ISfxManager> sfxManager = new();

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        sfxManager.OrNull?.Play(SfxSource.World, preset.RandomAsset);
        return true;
    }
}

/// <summary>The sound of an effect that begins.</summary>
public sealed class SFXEffectComponent : EffectComponent<SFXEffectTask>
{
    public SFXPreset SfxPreset { get; init; } = null!;

    protected override SFXEffectTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, SfxPreset));
}

public sealed class SFXEffectTask(SFXPreset preset) : EffectTask
{
    readonly LazyInject<ISfxManager> sfxManager = new();

    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        sfxManager.OrNull?.Play(SfxSource.World, preset.RandomAsset);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world) { }
}
