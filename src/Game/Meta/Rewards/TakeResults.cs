using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;

namespace Vendral.Game.Meta.Rewards;

/// <summary>What a reward turned out to be, where the reward itself does not tell.</summary>
public interface IBaseTakeResult;

/// <param name="Key">The unit's id.</param>
/// <param name="Rank">Of a hero's card, with these but without what came later.</param>
/// <param name="IsNew">The hero joined with them.</param>
public sealed record RandomCardTakeResult(string Key, int CardsAmount, CardRank? Rank = null, bool IsNew = false)
    : IBaseTakeResult;

/// <param name="Amount">The gold that was added.</param>
public sealed record SoftCurrencyTakeResult(double Amount) : IBaseTakeResult;

/// <param name="Rewards">All that was in the chest, in the order in which it is shown.</param>
public sealed record ChestTakeResult(int Tier, IReadOnlyDictionary<BaseReward, IBaseTakeResult?> Rewards)
    : IBaseTakeResult
{
    /// <summary>Of what only looks like a chest of that tier.</summary>
    public string? TitleKey { get; init; }
}
