using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Brings a fallen unit with <see cref="HeroTag"/> back behind the player's castle of its lane, after the time that the
/// castle says. It falls with that castle.
/// </summary>
sealed class HeroSpawnSystem : ISystem
{
    static readonly Vector2 behindCastle = new(-5, 0);

    [With(typeof(SpawnHeroEvent), typeof(StartSpawnTimer))]
    readonly Filter startTimerSpawnFilter = null!;

    [With(typeof(SpawnHeroEvent), typeof(Timer))]
    readonly Filter timerSpawnFilter = null!;

    [With(typeof(MainPlayerCastleTag), typeof(TimeSpawnHero), typeof(AssignedLine))]
    readonly Filter castleFilter = null!;

    readonly LazyInject<BattleState> state = new();

    public void Run()
    {
        foreach (var request in startTimerSpawnFilter)
        {
            request.Remove<StartSpawnTimer>();
            if (FindCastle(request.Get<SpawnHeroEvent>().HeroLine).Try<TimeSpawnHero>(out var time))
                request.Get<Timer>().Init(time.Value, time.Value, true);
        }
        timerSpawnFilter.EachApart(this, static (system, request) => system.SpawnHero(request));
    }

    void SpawnHero(Entity request)
    {
        if (!request.Get<Timer>().IsCompleted)
            return;
        var (id, line) = request.Get<SpawnHeroEvent>();
        request.Destroy();
        if (FindCastle(line) is not { Exists: true } castle)
            return;
        var card = state.Value.PlayerArmy.Needed().Units[id];
        var hero = castle.World.SpawnCard(card, castle.Get<Position>() + behindCastle, line, state.Value.BattleInfo);
        hero.Tag<HeroTag>();
        hero.Tag<SummonedUnitTag>();
        hero.Set(new Summoner(castle));
    }

    Entity FindCastle(int line)
    {
        foreach (var castle in castleFilter)
            if (castle.Get<AssignedLine>().Value == line)
                return castle;
        return default;
    }
}
