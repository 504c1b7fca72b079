using Vendral.Game.Data;

namespace Vendral.Game.Battle.Views;

/// <summary>The templates of the numbers that rise from units.</summary>
public sealed class DamageInfoPreloader(BattleConfig battleConfig)
{
    readonly Dictionary<DamageInfoKey, Node> templates = [];

    public IReadOnlyDictionary<DamageInfoKey, Node> Prefabs => templates;

    public void Preload()
    {
        foreach (var preset in battleConfig.DamageInfoPresets)
            if (preset.Enabled && !templates.ContainsKey(preset.Id))
                templates[preset.Id] = Templates.Build(preset.Asset, Scenes.Limbo);
    }

    /// <summary>Null for a preset that is switched off, or none.</summary>
    public Node? GetPrefab(DamageInfoKey key) => templates.GetValueOrDefault(key);
}
