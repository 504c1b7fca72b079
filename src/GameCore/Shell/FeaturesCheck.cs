/*
 * Checks the features' parameters in two ways, passing what it finds to the caller's report. Run
 * goes from the config's blocks to the files they name, then to files no block names, and last
 * builds the features to compare their needs; RunSent only reads texts handed to it.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Shell;

/// <summary>Looks over the features' blocks and their files of parameters, also of those that are switched off.</summary>
public static class FeaturesCheck
{
    public static void Run(Action<Fault> report)
    {
        // Throws on an unreadable or doubled block, so nothing below runs and report hears nothing
        // of it.
        var config = GCConfig.Read(new("config"));
        var named = config.Blocks.SelectMany(block => block.ParamsFiles).ToList();
        foreach (var file in named)
        {
            if (TRZAFilesFeature.Find(file.Name) is { } found)
                file.Read(found.Name, found.Text, true, report);
            else
                report(new($"params/{file.Name}", 0, "a feature's block names this file, which is not there"));
        }
        var read = named.Select(file => TRZAFilesFeature.Find(file.Name)?.Key).ToHashSet();
        foreach (var file in Assets.List("params", ".json").Where(file => !read.Contains(file.Key)))
            report(new(file.Name, 0, "no feature's block names this among its ParamsFiles"));
        var features = new FeatureStorageBuilder(config, new AppEvents()).Build().AllFeatures;
        // Needs are matched by exact type: a feature registered under a derived type does not meet
        // a need for its base.
        var built = features.Select(feature => feature.FeatureDependencyType).ToHashSet();
        foreach (var feature in features)
        foreach (var missing in feature.Needs.Where(needed => !built.Contains(needed)))
            report(new("config/features", 0, $"{feature.Name} cannot start without {missing}, which is switched off"));
    }

    /// <summary>The same for parameters from a server.</summary>
    /// <param name="texts">By the names of their files.</param>
    public static void RunSent(IReadOnlyDictionary<string, string> texts, Action<Fault> report)
    {
        // Goes by the blocks' names, so a sent text that no block names is passed over without a
        // fault, as is a named file that was not sent.
        foreach (var file in GCConfig.Read(new("config")).Blocks.SelectMany(block => block.ParamsFiles))
            if (texts.TryGetValue(file.Name, out var text))
                file.Read(file.Name, text, false, report);
    }
}
