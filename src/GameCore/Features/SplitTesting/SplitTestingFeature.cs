using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>Trials with a part of the players: which ones this player is in, and what they change for him.</summary>
public sealed class SplitTestingFeature() : Feature(FeatureDependencyType.SplitTesting, "Split Testing Feature")
{
    internal const string ParamsFileName = "split_testing.json";

    Parameters parameters = new();

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.Analytics, FeatureDependencyType.CoreDefaults, FeatureDependencyType.Save];

    public bool HasExperiments => parameters.Experiments.Length > 0;

    /// <summary>Null where no trial of his has a value of this name.</summary>
    public JsonNode? GetValue(string key) => HasExperiments ? parameters.Values.Get(key)?.DeepClone() : null;

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        parameters = featureStorage.LoadParams<Parameters>(ParamsFileName);

    internal sealed record Parameters
    {
        public SplitTestingExperiment[] Experiments { get; init; } = [];
        public JsonObject Values { get; init; } = [];
    }
}

public sealed record SplitTestingExperiment(long Id, string Experiment, string Group);

public sealed class SplitTestingFeatureConfig : FeatureConfig
{
    public override IEnumerable<ParamsFile> ParamsFiles =>
        [ParamsFile.Of<SplitTestingFeature.Parameters>(SplitTestingFeature.ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new SplitTestingFeature();
}

public static class SplitTestingFeatureExtensions
{
    public static SplitTestingFeature? SplitTesting(this IFeatureStorage features) =>
        features.GetFeature<SplitTestingFeature>();
}
