/*
 * Turns marks on units into effects and sounds. A spawn effect is a request: it is played and then
 * removed, so it shows once. The death effects have no such end here; they play in each run in
 * which the unit still bears ReceivedDeathBlowTag, so the tag has to be taken off elsewhere.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows how units come and fall.</summary>
sealed class UnitEffectsSystem : ISystem
{
    [With(typeof(UnitSpawnEffect), typeof(UnitController)), Without(typeof(Destroy))]
    readonly Filter spawned = null!;

    [With(typeof(DeathFXAsset), typeof(ReceivedDeathBlowTag), typeof(Position))]
    readonly Filter fallen = null!;

    [With(typeof(DeathSfxAsset), typeof(ReceivedDeathBlowTag))]
    readonly Filter fallenAloud = null!;
    readonly LazyInject<BattleVfxController> vfxController = new();
    readonly LazyInject<ISfxManager> sfxManager = new();
    readonly World world = null!;

    public void Run()
    {
        foreach (var unit in spawned)
        {
            Play(unit.Get<UnitSpawnEffect>().Effect.Asset, unit);
            unit.Remove<UnitSpawnEffect>();
        }
        foreach (var unit in fallen)
            Play(unit.Get<DeathFXAsset>().Effect.Death, unit);
        foreach (var unit in fallenAloud)
            sfxManager.Value?.Play(SfxSource.World, unit.Get<DeathSfxAsset>().Preset.RandomAsset);
    }

    /// <summary>
    /// A preset may name no asset, and then nothing is made; so it is when there is no effects
    /// controller.
    /// </summary>
    void Play(string? asset, Entity unit)
    {
        if (asset != null)
            vfxController.Value?.CreateEffect(asset, unit.Get<Position>(), world);
    }
}
