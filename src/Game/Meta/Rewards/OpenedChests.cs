using R3;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Rewards;

/// <summary>Chests whose content the player has but has not seen yet. Nothing is lost if he never does.</summary>
public sealed class OpenedChests
{
    const int NewcomersTier = 5;

    readonly Subject onAdded = new();
    Queue<ChestTakeResult> waiting = [];
    int holds;

    public Observable<Unit> OnAdded => onAdded;
    public int Count => waiting.Count;
    public bool IsHeld => holds > 0;

    /// <summary>None is shown until the answer is disposed: for a wheel that still turns towards its prize.</summary>
    public IDisposable Hold()
    {
        holds++;
        return Disposable.Create(() => holds--);
    }

    public Queue<ChestTakeResult> TakeAll()
    {
        (var all, waiting) = (waiting, []);
        return all;
    }

    /// <summary>Cards that chance has picked come out of a chest of this tier, so that the player learns whose they are.</summary>
    internal void AddCards(int tier, IEnumerable<GrantedReward> granted)
    {
        var cards = granted.Where(g => g.Result is RandomCardTakeResult).ToDictionary(g => g.Reward, g => g.Result);
        if (cards.Count > 0)
            Add(new(tier, cards));
    }

    /// <summary>New heroes who came without a chest step out of one, too.</summary>
    internal void Welcome(IEnumerable<GrantedReward> granted)
    {
        var heroes = granted
            .Where(g => g.Result is RandomCardTakeResult { IsNew: true })
            .ToDictionary(g => g.Reward, g => g.Result);
        if (heroes.Count > 0)
            Add(new(NewcomersTier, heroes) { TitleKey = "CHEST_NEWCOMERS" });
    }

    internal void Add(ChestTakeResult chest)
    {
        waiting.Enqueue(chest);
        onAdded.OnNext();
    }
}
