using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Lets those who only stood there for the preparation fall by their own hand, for no reward. It does so once in a
/// session, as soon as the battle's screen is up.
/// </summary>
sealed class PrepareBattleSystem : ISystem
{
    [With(typeof(PrepareBattleUnitTag), typeof(UnitController), typeof(UnitReward), typeof(Health), typeof(Skills))]
    [Without(typeof(DeadTag), typeof(Destroy))]
    readonly Filter preparedUnits = null!;
    readonly LazyInject<ITapRewardContainer> tapRewards = new();
    readonly LazyInject<IUnitsRewardContainer> unitRewards = new();

    public bool IsPrepare { get; private set; }

    public void Run()
    {
        if (IsPrepare || preparedUnits.Count == 0 || tapRewards.OrNull == null || unitRewards.OrNull == null)
            return;
        foreach (var unit in preparedUnits)
            Remove(unit);
    }

    void Remove(Entity unit)
    {
        unit.Get<UnitReward>().Init(new Dictionary<CurrencyType, float> { [CurrencyType.Battle] = 0 });
        if (unit.Get<Skills>().BaseSkill is not { Exists: true } skill)
            return;
        ref var blow = ref skill.Get<CreateChangeHealth>();
        blow.Init(DamageType.Physical, skill.Get<Skill>().Blueprint.Id);
        blow.Add(unit, -unit.Get<Health>().CurrentValue);
        IsPrepare = true;
    }
}
