namespace Vendral.GameCore.Features.BattlePass;

/// <summary>Battle passes; there are none yet.</summary>
public sealed class BattlePassFeature() : Feature(FeatureDependencyType.BattlePass, "BattlePass Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Analytics,
        ];

    /// <summary>All passes by their id.</summary>
    public IReadOnlyDictionary<int, IBattlePassInstance> BattlePassInstances { get; init; } =
        new Dictionary<int, IBattlePassInstance>();
}

/// <summary>A ladder of stages with rewards, climbed by points.</summary>
public interface IBattlePassInstance
{
    bool IsBattlePassStarted { get; }

    void AddPoints(int points);
}

public static class BattlePassFeatureExtensions
{
    public static BattlePassFeature? BattlePass(this IFeatureStorage features) =>
        features.GetFeature<BattlePassFeature>();
}
