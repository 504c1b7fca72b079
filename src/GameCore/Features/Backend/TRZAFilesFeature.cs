using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>Gives the files that a server may replace between releases.</summary>
public sealed class TRZAFilesFeature(TRZAFilesFeatureConfig config)
    : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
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

    /// <summary>The text of the shipped copy, whose ending does not matter; empty where there is none.</summary>
    public string TextByName(string name) =>
        config
            .Folders.Select(f => Assets.Find($"{f}/{Path.GetFileNameWithoutExtension(name)}", ".json"))
            .FirstOrDefault(f => f != null)
            ?.Text
        ?? "";
}

public sealed class TRZAFilesFeatureConfig : FeatureConfig
{
    /// <summary>The content folders with the shipped copies.</summary>
    public string[] Folders { get; init; } = [];
}
