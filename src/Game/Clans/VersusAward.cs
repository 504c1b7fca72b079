using Vendral.Clans.Versus;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.Clans;

/// <summary>One reward of a versus chest.</summary>
public sealed class VersusAward : VersusEventBaseAwardObject
{
    readonly GameRewardView reward = null!;

    public override void SetData(IVersusEventRewardConfig reward) => this.reward.Show(((VersusReward)reward).Reward);

    public override void Fly() => reward.Fly();
}
