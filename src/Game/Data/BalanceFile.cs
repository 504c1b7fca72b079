using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>A balance file and the model that it becomes.</summary>
public sealed record BalanceFile(string Name, Type Model, Func<string, object?> Read)
{
    public static readonly IReadOnlyList<BalanceFile> All =
    [
        Of<UpgradePropertiesConfig>(TrzaFilenames.PropertiesUpgradeConfig),
        Of<UpgradeCategoriesConfig>(TrzaFilenames.PropertiesCategoriesConfig),
        Of<MapsDataConfig>(TrzaFilenames.WaveConfig),
        Of<UpgradeBuildingsConfig>(TrzaFilenames.UpgradeBuildingsConfig),
        Of<UpgradeMetaBuildingsConfig>(TrzaFilenames.UpgradeMetaBuildingsConfig),
        Of<BuildingSlotsConfig>(TrzaFilenames.BuildingSlotsConfig),
        Of<BattleRewardConfig>(TrzaFilenames.BattleRewardConfig),
        Of<ArenaConfig>(TrzaFilenames.ArenaConfig),
        Of<HubConfig>(TrzaFilenames.HubConfig),
        Of<MainConfig>(TrzaFilenames.MainConfig),
        Of<CardsConfig>(TrzaFilenames.CardsConfig),
        Of<ShopConfig>(TrzaFilenames.ShopConfig),
        Of<SlotsConfig>(TrzaFilenames.SlotsConfig),
        Of<UpgradeHeroesConfig>(TrzaFilenames.UpgradeHeroesConfig),
        Of<ChestsConfig>(TrzaFilenames.ChestsConfig),
        Of<QuestsConfig>(TrzaFilenames.QuestsConfig),
        Of<ManaConfig>(TrzaFilenames.ManaConfig),
        Of<OfflineConfig>(TrzaFilenames.OfflineConfig),
        Of<DeckEnemiesConfig>(TrzaFilenames.DeckEnemiesConfig),
    ];

    public static string PathOf(string name) => $"balance/{name}.json";

    /// <summary>The model of the shipped file.</summary>
    public object Load() => Parse(Text);

    public static T Load<T>() => (T)All.First(file => file.Model == typeof(T)).Load();

    /// <summary>The model of a text that may have come from a server. A broken one is told with file and line. Any thread may call.</summary>
    public object Parse(string text) => Parse(text, Read);

    /// <summary>Refuses also a sound document about something else, which would be read as an empty balance.</summary>
    public void CheckDownloaded(string text)
    {
        Parse(text);
        var document = Json.Parse(text);
        if (!ConfigSettings.Shared.GetTypeInfo(Model).Properties.Any(member => document.ContainsKey(member.Name)))
            throw new ContentException(PathOf(Name), 0, "the file has none of its keys");
    }

    /// <param name="onReward">Sees each reward as the file has it, wherever it stands.</param>
    /// <param name="isStrict">Also refuses what is skipped in a file from a server: keys that mean nothing.</param>
    internal object Parse(string text, Action<JsonNode> onReward, bool isStrict)
    {
        var settings = new JsonSerializerOptions(ConfigSettings.Shared);
        if (isStrict)
            settings.UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow;
        settings.Converters.Insert(0, new RewardJsonConverter { OnRead = onReward });
        return Parse(text, json => JsonSerializer.Deserialize(json, Model, settings));
    }

    /// <summary>A fault at the first line that has a word, which may be a card's id where the file has its name.</summary>
    internal static Fault FaultAt(string name, string content, string word, string text)
    {
        var (id, card) = ($"\"{word}\"", $"\"{CardKeys.NameOf(word)}\"");
        var line = Array.FindIndex(content.Split('\n'), line => line.Contains(id) || line.Contains(card));
        return new(PathOf(name), line + 1, text);
    }

    /// <summary>The shipped file.</summary>
    internal string Text => Assets.Find(PathOf(Name))?.Text ?? "";

    object Parse(string text, Func<string, object?> read)
    {
        var path = PathOf(Name);
        try
        {
            return read(text) ?? throw new ContentException(path, 0, "the file is missing or empty");
        }
        catch (JsonException e)
        {
            // the reader's text ends with the place in its own way
            var fault = e.Message.Split(" | LineNumber")[0].Split(" LineNumber")[0];
            throw new ContentException(path, (int)(e.LineNumber ?? -1) + 1, fault);
        }
    }

    static BalanceFile Of<T>(string name)
        where T : class => new(name, typeof(T), Config<T>.FromJson);
}
