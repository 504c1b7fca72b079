using Vendral.Game.UI.Battle.End;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>The views that rewards have in one place, as authors list them: one entry for each kind.</summary>
public abstract class RewardViewFamily<TType, TEntry>
    where TType : struct, Enum
    where TEntry : RewardViewEntry<TType>
{
    readonly RewardViewPool<TType> views;

    protected RewardViewFamily() => views = new(type => Find(type)?.Go.AssetGUID);

    public IReadOnlyList<TEntry> RewardConfigs { get; init; } = [];

    /// <inheritdoc cref="RewardViewPool{TType}.Preload"/>
    public virtual void Preload() => views.Preload();

    /// <summary>Lends a view below a parent. Null, and a line in the log, for a kind without one.</summary>
    public IRewardItem? GetInstance(TType rewardType, Node parent) => views.Take(rewardType, parent);

    /// <inheritdoc cref="RewardViewPool{TType}.Release"/>
    public bool Release(IRewardItem item) => views.Release(item);

    protected TEntry? Find(TType type) => RewardConfigs.FirstOrDefault(entry => entry.RewardType.Equals(type));
}

public abstract class RewardViewEntry<TType> : ScriptableEntity
    where TType : struct, Enum
{
    public TType RewardType { get; init; }

    /// <summary>A template with an <see cref="IRewardItem"/> at its root.</summary>
    public AddressableGameObject Go { get; init; } = new("");
}

/// <summary>The views of the list on the end screen.</summary>
public sealed class EndBattleScreenConfig
    : RewardViewFamily<EndBattleScreenConfig.RewardType, EndBattleScreenRewardConfig>
{
    public enum RewardType
    {
        currency = 0,
        currencyAds = 1,
        chest = 2,
    }

    /// <summary>All of these views are cards.</summary>
    public RewardItem? GetIntance(RewardType rewardType, Node parent) => (RewardItem?)GetInstance(rewardType, parent);
}

public sealed class EndBattleScreenRewardConfig : RewardViewEntry<EndBattleScreenConfig.RewardType>;

/// <summary>The views of what a single wave pays.</summary>
public sealed class WaveContainerConfig : RewardViewFamily<WaveContainerConfig.RewardType, WaveRewardConfig>
{
    public enum RewardType
    {
        currencySoft2 = 0,
        currencyKeys = 1,
        currencyPack = 2,
    }
}

public sealed class WaveRewardConfig : RewardViewEntry<WaveContainerConfig.RewardType>;
