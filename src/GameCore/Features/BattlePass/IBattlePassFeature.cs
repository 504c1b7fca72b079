namespace Vendral.GameCore.Features.BattlePass;

/// <summary>What a game's rewards know of the feature that keeps the passes.</summary>
public interface IBattlePassFeature
{
    /// <summary>All passes by their id.</summary>
    IReadOnlyDictionary<int, IBattlePassInstance> BattlePassInstances { get; }
}

/// <summary>A ladder of stages with rewards, climbed by points.</summary>
public interface IBattlePassInstance
{
    bool IsBattlePassStarted { get; }

    void AddPoints(int points);
}

public static class BattlePassFeatureExtensions
{
    public static IBattlePassFeature? BattlePass(this IFeatureStorage features) =>
        features.GetFeature<IBattlePassFeature>();
}
