using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Hurts the burning once a second, past all armour; the first time at once.</summary>
sealed class DamageOverTimeSystem : ISystem
{
    [With(typeof(DamageOverTime), typeof(Health))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
        {
            ref var damage = ref entity.Get<DamageOverTime>();
            ref var timer = ref damage.GetTimer(entity);
            if (!timer.IsCompleted)
                continue;
            DebugUtils.LogMsg(this, $"Damage {damage.Power.Value} to {entity}");
            entity.Get<Health>().AddValue(-damage.Power);
            timer.Init(1, 1, true);
        }
    }
}
