namespace Vendral.GameCore.Core;

/// <summary>Hands out the settings that authors write, by their class.</summary>
public interface IConfigsProvider
{
    /// <summary>Null, and a line in the log, when there is none.</summary>
    T? GetConfig<T>()
        where T : BaseConfig;

    /// <summary>Says what is wrong with something that an author wrote, and where it stands.</summary>
    ContentException Fault(object authored, string text);
}

public sealed class ConfigsProvider : IConfigsProvider
{
    readonly DataSet data;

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

    public ContentException Fault(object authored, string text) => data.Fault(authored, text);
}
