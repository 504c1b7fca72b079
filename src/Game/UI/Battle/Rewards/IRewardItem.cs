using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>The view of one reward.</summary>
public interface IRewardItem
{
    Component ItemObject { get; }

    /// <param name="view">Its picture; without one it keeps that which it has.</param>
    /// <param name="value">The amount, as it is to be read.</param>
    void Init(AddressableSprite? view, string value);

    void SetState(RewardItemParamState state);
}

public enum RewardItemParamState
{
    Available = 0,
    NotAvailable = 1,
    Hidden = 2,
}
