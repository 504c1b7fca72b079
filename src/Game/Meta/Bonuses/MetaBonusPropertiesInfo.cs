using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>The global bonuses in the player's state.</summary>
public sealed class MetaBonusPropertiesInfo
{
    readonly PerkTable<GBonusInfo> bonuses = new();

    public IReadOnlyList<Entity> EntitiesCache => bonuses.Entities;

    public void Init(BonusPropertiesConfig config)
    {
        foreach (var view in config.BonusProperties.Where(view => view.LevelsUpgrades.Count > 0))
            bonuses.Add(view.Id, save => new(new(view), save));
    }

    public GBonusInfo? GetProperty(BonusPropertyKey key) => bonuses.Get(key);

    public void CreateEntitiesCache(World world) => bonuses.CreateEntities(world);

    /// <summary>Comes before <see cref="Init"/>.</summary>
    public void LoadSaveData(JsonNode? save) => bonuses.LoadSaveData(save);

    public JsonArray CreateSaveData() => bonuses.CreateSaveData(bonus => bonus.Id);
}
