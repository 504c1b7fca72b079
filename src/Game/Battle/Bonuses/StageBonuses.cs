using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

// The bonuses that leave the castles as they are.

public struct BonusCardTag;

sealed class BonusCardSystem : BonusSystem<BonusCardTag>
{
    [With(typeof(AITag), typeof(UnitController), typeof(AssignedLine)), Without(typeof(DeadTag))]
    readonly Filter enemies = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();

    /// <summary>Help comes where most enemies are.</summary>
    protected override void Apply(RewardBonus reward)
    {
        var gift = (RewardCard)reward;
        var card = state.Value.CreateUnit(gift.Card, isPlayer: true);
        var lines = Enumerable.Range(0, locations.Value.Lines.Count).OrderByDescending(CountEnemies);
        foreach (var line in lines.Take(gift.Lanes).ToList())
        {
            var request = world.CreateEntity(EntityType.Battle);
            request.Tag<PlayerTag>();
            request.Set(new SpawnPlayerUnit(card, line));
        }
    }

    int CountEnemies(int line)
    {
        var count = 0;
        foreach (var enemy in enemies)
            if (enemy.Get<AssignedLine>() == new AssignedLine(line))
                count++;
        return count;
    }
}

public struct BonusManaTag;

/// <summary>For as long as the battle lasts, and as much in the mana rush.</summary>
sealed class BonusManaSystem : BonusSystem<BonusManaTag>
{
    [With(typeof(ManaPool), typeof(ManaRegeneration), typeof(PlayerTag))]
    readonly Filter pools = null!;

    protected override void Apply(RewardBonus reward)
    {
        foreach (var pool in pools)
        {
            ref var pace = ref pool.Get<ManaRegeneration>();
            pace.ApplyEffect(new ExactData(pace.EffectExact * (1 + reward.GetValue(TypeRewardData.Procent))));
        }
    }
}
