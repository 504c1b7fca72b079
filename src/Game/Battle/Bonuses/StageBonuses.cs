using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

// The bonuses that leave the castles as they are.

public struct BonusCardTag;

sealed class BonusCardSystem : BonusSystem<BonusCardTag>
{
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();

    protected override void Apply(RewardBonus reward)
    {
        var gift = (RewardCard)reward;
        var card = state.Value.CreateUnit(gift.Card, isPlayer: true);
        var lines = Enumerable.Range(0, locations.Value.Lines.Count).ToList();
        while (lines.Count > gift.Lanes)
            lines.RemoveAt(BattleRandom.Rng.Range(0, lines.Count));
        foreach (var line in lines)
        {
            var request = world.CreateEntity(EntityType.Battle);
            request.Get<PlayerTag>();
            request.Set(new SpawnPlayerUnit(card, line));
        }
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
