using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>What every battle uses.</summary>
public sealed class BattleConfig : BaseConfig
{
    /// <summary>The templates of views.</summary>
    public string UnitAsset { get; init; } = "";
    public string ProjectileAsset { get; init; } = "";
    public IReadOnlyList<DamageInfoPreset> DamageInfoPresets { get; init; } = [];

    /// <summary>The speed button goes through them, and from the last one back to the first.</summary>
    public IReadOnlyList<float> BattleSpeeds { get; init; } = [];
    public int DefaultBattleSpeedIndex { get; init; }

    /// <summary>How fast shots in an arc come down, in units a second, each second.</summary>
    public float Gravity { get; init; }
}

/// <summary>A look of the numbers that rise from units; its id is the <see cref="DamageInfoKey"/>.</summary>
public sealed class DamageInfoPreset : ScriptableEntity
{
    public string Asset { get; init; } = "";
    public bool Enabled { get; init; } = true;
}

/// <summary>How many views are made before a battle, so that none is made in it.</summary>
public sealed class PrepoolConfig : BaseConfig
{
    public int UnitsCount { get; init; }

    /// <summary>Of each kind of what does not walk: castles, towers, obstacles, spells.</summary>
    public int BuildingsCount { get; init; }
    public int ProjectilesCount { get; init; }

    /// <summary>Of each effect.</summary>
    public int VfxCount { get; init; }
}
