using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Persistence;

/// <summary>The files of parameters and balance, by name.</summary>
public sealed class TRZAFilesFeature() : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
    static readonly string[] folders = ["params", "balance"];

    public override void InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage,
        Block? onSuccess,
        FailBlock? onFail
    )
    {
        Initialized();
        onSuccess.SafeInvoke();
    }

    /// <summary>Empty when there is no such file.</summary>
    public string TextByName(string fileName)
    {
        var name = Path.GetFileNameWithoutExtension(fileName);
        return folders.Select(f => Assets.Find($"{f}/{name}", ".json")?.Text).FirstOrDefault(t => t != null) ?? "";
    }
}

public static class ParamsExtensions
{
    /// <summary>A feature's parameters; a missing or damaged file has none, so that the defaults hold.</summary>
    public static JsonObject LoadParams(this IFeatureStorage features, string fileName)
    {
        var text = features.GetFeature<TRZAFilesFeature>()?.TextByName(fileName);
        if (!Json.TryParse(text, out var parameters) && !string.IsNullOrEmpty(text))
            Logger.Error("Params", $"{fileName} is damaged.");
        return parameters;
    }
}
