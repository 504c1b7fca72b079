using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Codes;

namespace Vendral.Game.UI.Currency;

/// <summary>What a code gave of one currency.</summary>
public sealed class CurrencyAwardController : BaseAwardObject
{
    readonly GameRewardView reward = null!;

    /// <param name="id">The currency's number.</param>
    public override void SetData(string id, RewardAdditionalData data) =>
        reward.Show(
            new CurrencyReward(
                Enum.Parse<CurrencyType>(id),
                data.GetDataList().Sum(amount => amount.GetLongOrDefault())
            )
        );
}
