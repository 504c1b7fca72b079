using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Components;

/// <summary>What the player gets for the unit's fall. Gold counts for each point of its full health.</summary>
public struct UnitReward : IChangeableByEffect
{
    Dictionary<CurrencyType, float>? baseRewards;
    Dictionary<CurrencyType, float>? rewards;

    public readonly IReadOnlyDictionary<CurrencyType, float> BaseRewards => baseRewards ?? [];

    /// <summary>With all that changes it now.</summary>
    public readonly IReadOnlyDictionary<CurrencyType, float> Rewards => rewards ?? [];

    /// <param name="baseRewards">It is kept.</param>
    public void Init(Dictionary<CurrencyType, float> baseRewards) =>
        (this.baseRewards, rewards) = (baseRewards, new(baseRewards));

    /// <summary>A factor for one currency; a new one replaces the old.</summary>
    public readonly void ApplyEffect<T>(T data)
    {
        if (data is Reward reward && BaseRewards.TryGetValue(reward.CurrencyType, out var amount))
            rewards![reward.CurrencyType] = reward.Value * amount;
    }

    public readonly void RemoveEffect<T>(T data)
    {
        if (data is Reward reward && BaseRewards.TryGetValue(reward.CurrencyType, out var amount))
            rewards![reward.CurrencyType] = amount;
    }
}

/// <param name="Value">A factor.</param>
public readonly record struct Reward(CurrencyType CurrencyType, float Value);

public sealed class UnitRewardComponent : EcsComponent<UnitReward, Reward>
{
    public CurrencyType CurrencyType { get; init; }

    /// <summary>Gold does not need it: that depends on the class of the unit.</summary>
    public float Amount { get; init; }

    protected override UnitReward GetComponent(Entity entity, OverridesContainer? overrides)
    {
        var reward = entity.Get<UnitReward>();
        reward.Init(
            new Dictionary<CurrencyType, float>(reward.BaseRewards)
            {
                [CurrencyType] = CurrencyType == CurrencyType.Soft ? GetSoft(entity) : Amount,
            }
        );
        return reward;
    }

    protected override Reward CreateEffectData(float value) => new(CurrencyType, value);

    static float GetSoft(Entity entity)
    {
        var type = entity.Get<MainClass>().Value;
        var units = DI.Get<IConfigsProvider>("core")?.GetConfig<UnitsFactorsConfig>()?.FactorUnits ?? [];
        return units
                .FirstOrDefault(u => u.Type == type)
                ?.Factors.FirstOrDefault(f => f.Key == UnitPropertyKeys.goldRewardCoefficient)
                ?.Value
            ?? throw new InvalidOperationException($"Nobody says how much gold a {type} is worth.");
    }
}
