using R3;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Rewards;

/// <summary>Chests whose content the player has but has not seen yet. Nothing is lost if he never does.</summary>
public sealed class OpenedChests
{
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

    internal void Add(ChestTakeResult chest)
    {
        waiting.Enqueue(chest);
        onAdded.OnNext();
    }
}
