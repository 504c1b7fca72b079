using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>Pictures and words for the kinds of rewards that have none of their own, as currencies and heroes do.</summary>
public sealed class RewardViewConfig
{
    public IReadOnlyList<RewardView> Rewards { get; init; } = [];

    public RewardView? GetReward(RewardType rewardType) => Rewards.FirstOrDefault(r => r.Type == rewardType);
}

public sealed class RewardView : ScriptableEntity
{
    readonly RewardType rewardType;
    readonly AddressableSprite icon = new("");
    readonly AddressableSprite? multipleIcon;

    public RewardType Type => rewardType;
    public AddressableSprite Icon => icon.TransientInstance;

    /// <summary>The picture of several.</summary>
    public AddressableSprite MultipleIcon => (multipleIcon ?? icon).TransientInstance;

    /// <summary>Whose frame it has on a card.</summary>
    public RaritySlot Rarity { get; init; } = RaritySlot.AnyRarity;
    public LocalizeKey Name { get; init; } = new();
    public LocalizeKey Description { get; init; } = new();
}
