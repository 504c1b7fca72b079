using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Shell;

/// <summary>Which features there are, and their settings. A feature without a block is switched off.</summary>
public sealed record GCConfig(ApplicationSettings ApplicationSettings, IReadOnlyList<FeatureConfig> Blocks)
{
    const string Folder = "config/features";

    /// <summary>A block that cannot be read fails the whole: left out, its feature's saved entry would be lost.</summary>
    /// <param name="config">The content's folder "config".</param>
    public static GCConfig Read(DataSet config)
    {
        List<FeatureConfig> blocks = [];
        foreach (var file in Assets.List(Folder, ".json"))
        {
            var block =
                config.Get<FeatureConfig>(file.Key["config/".Length..])
                ?? throw new ContentException(file.Name, 0, $"a {nameof(FeatureConfig)} belongs here");
            if (blocks.Exists(other => other.GetType() == block.GetType()))
                throw config.Fault(block, $"another file holds a {block.GetType().Name}, too");
            blocks.Add(block);
        }
        return new(config.Get<ApplicationSettings>() ?? throw new NoGameCoreConfigException(), blocks);
    }

    /// <summary>Null where the content has none of this class.</summary>
    public T? Block<T>()
        where T : FeatureConfig => Blocks.OfType<T>().FirstOrDefault();
}

public sealed class NoGameCoreConfigException()
    : Exception("No file of the folder \"config\" holds the ApplicationSettings.");
