using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Meta.Labs;

/// <summary>The laboratory in the player's state.</summary>
public sealed class MetaLabPropertiesInfo
{
    readonly PerkTable<LabInfo> labs = new();
    readonly PerkTable<MainLabInfo> mainLabs = new();

    public LabPropertiesConfig Config { get; private set; } = new();
    public MainLabInfo MainLab => mainLabs.Get($"{Config.Id}").Needed();
    public IReadOnlyList<Entity> EntitiesCache => labs.Entities;
    public IReadOnlyList<Entity> MainEntityCache => mainLabs.Entities;

    public void Init(LabPropertiesConfig config)
    {
        Config = config;
        mainLabs.Add($"{config.Id}", save => new(config, save));
        foreach (var view in config.LabProperties.Where(view => view.LevelsUpgrades.Count > 0))
            labs.Add(view.Id, save => new(new(view), config.Id, save));
    }

    /// <param name="key">Its id serves, too.</param>
    public LabInfo? GetProperty(LabPropertyKey key) =>
        labs.Get(Config.LabProperties.FirstOrDefault(view => view.Key == key)?.Id ?? key);

    public void CreateEntitiesCache(World world)
    {
        labs.CreateEntities(world);
        mainLabs.CreateEntities(world);
    }

    /// <summary>Comes before <see cref="Init"/>.</summary>
    public void LoadSaveData(JsonNode? save)
    {
        labs.LoadSaveData(save.Get(SaveKeys.Labs));
        mainLabs.LoadSaveData(save.Get(SaveKeys.MainLab));
    }

    public JsonObject CreateSaveData() =>
        new()
        {
            [SaveKeys.Labs] = labs.CreateSaveData(lab => lab.Id),
            [SaveKeys.MainLab] = mainLabs.CreateSaveData(main => main.Id),
        };
}
