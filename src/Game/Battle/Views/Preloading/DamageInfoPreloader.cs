using Vendral.Game.Data;

namespace Vendral.Game.Battle.Views;

/// <summary>The templates of the numbers that rise from units.</summary>
public sealed class DamageInfoPreloader(BattleConfig battleConfig)
{
    public Dictionary<DamageInfoKey, Node> Prefabs { get; } = [];

    public void Preload()
    {
        foreach (var preset in battleConfig.DamageInfoPresets)
            if (preset.Enabled && !Prefabs.ContainsKey(preset.Id))
                Prefabs[preset.Id] = Templates.Build(preset.Asset, Scenes.Limbo);
    }

    /// <summary>Null for a preset that is switched off, or none.</summary>
    public Node? GetPrefab(DamageInfoKey key) => Prefabs.GetValueOrDefault(key);
}
