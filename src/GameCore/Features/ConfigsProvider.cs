using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>Hands out the settings that authors write, by their class.</summary>
public interface IConfigsProvider
{
    /// <summary>Null, and a line in the log, when there is none.</summary>
    T? GetConfig<T>()
        where T : BaseConfig;

    /// <summary>The same for a file of parameters, which is read once.</summary>
    T? GetConfig<T>(string trzaFileName)
        where T : class, new();

    /// <summary>Says what is wrong with something that an author wrote, and where it stands.</summary>
    ContentException Fault(object authored, string text);
}

public sealed class ConfigsProvider : IConfigsProvider
{
    readonly DataSet data;
    readonly Dictionary<string, object?> trzaConfigs = [];

    public ConfigsProvider(DataSet data)
    {
        this.data = data;
        DI.Add<IConfigsProvider>(this, "core");
    }

    public T? GetConfig<T>()
        where T : BaseConfig
    {
        var config = data.Get<T>();
        if (config == null)
            Logger.Error(nameof(ConfigsProvider), $"Config {typeof(T).Name} not find!");
        return config;
    }

    public T? GetConfig<T>(string trzaFileName)
        where T : class, new()
    {
        if (!trzaConfigs.TryGetValue(trzaFileName, out var config))
        {
            var text = VNGC.Features.GetFeature<TRZAFilesFeature>()?.TextByName(trzaFileName);
            trzaConfigs[trzaFileName] = config = string.IsNullOrEmpty(text)
                ? null
                : VNGC.Features.LoadParams<T>(trzaFileName);
        }
        if (config == null)
            Logger.Error(nameof(ConfigsProvider), $"Конгфиг {typeof(T).Name} не найден в списке TRZA файлов!");
        return config as T;
    }

    public ContentException Fault(object authored, string text) => data.Fault(authored, text);

    /// <summary>Finds the classes with settings in two files, whose first reader would fail.</summary>
    /// <param name="data">All of it is made already.</param>
    public static IEnumerable<Fault> Doubles(DataSet data) =>
        from same in data.Made.OfType<BaseConfig>().GroupBy(config => config.GetType())
        from second in same.Skip(1)
        from fault in data.Fault(second, $"another file holds a {same.Key.Name}, too").Faults
        select fault;
}
