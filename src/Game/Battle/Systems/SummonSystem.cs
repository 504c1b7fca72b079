using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Lets those die whose summoner is dead or gone.</summary>
sealed class SummonSystem : ISystem
{
    [With(typeof(Summoner), typeof(Health))]
    readonly Filter summoned = null!;

    public void Run()
    {
        foreach (var unit in summoned)
            if (unit.Get<Summoner>().Entity is var summoner && (!summoner.Exists || summoner.IsDead()))
                unit.Get<Health>().SetValue(0);
    }
}
