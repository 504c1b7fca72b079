using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>All effects, sounds and pieces of music that code or blueprints can name.</summary>
public sealed class FXConfig : BaseConfig
{
    public IReadOnlyList<FXPreset> Presets { get; init; } = [];
    public MusicKey DefaultMusicKey { get; init; } = new();

    public IEnumerable<MusicPreset> GetMusicPresets() => Presets.OfType<MusicPreset>();

    public IEnumerable<SFXPreset> GetOneShotSfxPresets() => Presets.OfType<SFXPreset>();

    public VFXPreset? GetVFXPreset(VfxKey key) => Presets.OfType<VFXPreset>().FirstOrDefault(p => key == p.Id);
}

/// <summary>The keys of assets that serve for the same thing. Each use takes one of them by chance.</summary>
[Kind(List = "assets")]
public sealed class FXContainer
{
    public IReadOnlyList<string> Assets { get; init; } = [];

    /// <summary>Null when there is none.</summary>
    public string? RandomAsset => RandUtils.RandomItem(Assets);
}

[Kind(Suffix = "Preset")]
public abstract class FXPreset : ScriptableEntity
{
    /// <summary>All that it may show or play.</summary>
    public abstract IEnumerable<FXContainer> FXContainers { get; }
}

/// <summary>Is made ready before a battle.</summary>
public interface IPreloadable
{
    IEnumerable<FXContainer> FXContainers { get; }

    /// <summary>Those that play by themselves, unlike shots.</summary>
    IEnumerable<FXContainer> Effects => FXContainers;
}

/// <summary>How a kind of attack looks, from the hand that strikes to the one that is hit.</summary>
public sealed class AttackFXPreset : FXPreset, IPreloadable
{
    readonly FXContainer shot = new();
    readonly FXContainer hit = new();
    readonly FXContainer playerProjectile = new();
    readonly FXContainer enemyProjectile = new();

    public string? Shot => shot.RandomAsset;
    public string? Hit => hit.RandomAsset;
    public string? PlayerProjectile => playerProjectile.RandomAsset;

    /// <summary>Where it has none of its own, it is the player's.</summary>
    public string? EnemyProjectile => enemyProjectile.RandomAsset ?? PlayerProjectile;
    public override IEnumerable<FXContainer> FXContainers => [shot, hit, playerProjectile, enemyProjectile];
    public IEnumerable<FXContainer> Effects => [shot, hit];
}

public sealed class DeathFXPreset : FXPreset, IPreloadable
{
    readonly FXContainer death = new();

    public string? Death => death.RandomAsset;
    public override IEnumerable<FXContainer> FXContainers => [death];
}

public sealed class VFXPreset : FXPreset, IPreloadable
{
    readonly FXContainer asset = new();

    public string? Asset => asset.RandomAsset;
    public override IEnumerable<FXContainer> FXContainers => [asset];
}

public sealed class SFXPreset : FXPreset
{
    readonly FXContainer asset = new();

    public string? RandomAsset => asset.RandomAsset;
    public override IEnumerable<FXContainer> FXContainers => [asset];
}

public sealed class MusicPreset : FXPreset
{
    readonly FXContainer asset = new();

    public string? Asset => asset.RandomAsset;
    public float Volume { get; init; } = 1;

    /// <summary>It keeps the beat: it takes over at the next bar line of the piece before.</summary>
    public bool OnBar { get; init; }
    public override IEnumerable<FXContainer> FXContainers => [asset];
}
