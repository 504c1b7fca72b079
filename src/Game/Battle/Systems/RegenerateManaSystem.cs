using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Systems;

/// <summary>Fills the mana of both sides.</summary>
sealed class RegenerateManaSystem : ISystem
{
    [With(typeof(ManaPool), typeof(ManaRegeneration))]
    readonly Filter pools = null!;
    readonly ITimeManager time = null!;

    public void Run()
    {
        foreach (var pool in pools)
            pool.Get<ManaPool>().AddValue(pool.Get<ManaRegeneration>() * time.ScaledDeltaTime);
    }
}
