/*
 * Gives every entity that has both a SpawnHeroEvent and a Timer an item that shows its remaining
 * time. Init must run first, as it makes the filter without which LateUpdate does nothing. Each
 * frame the items of vanished entities are freed, and then the waiting ones are served.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Counts down for each fallen hero who will come back.</summary>
public sealed class SpawnHeroContainer : Component
{
    readonly SpawnHeroItem[] items = [];

    /// <summary>Null for one who waits without an item.</summary>
    readonly Dictionary<Entity, SpawnHeroItem?> shown = [];
    Filter? returns;

    /// <summary>For each battle.</summary>
    public void Init(World world)
    {
        returns = world.Filter([typeof(SpawnHeroEvent), typeof(Timer)]);
        shown.Clear();
        foreach (var item in items)
            item.Node.Active = false;
    }

    protected override void LateUpdate()
    {
        if (returns == null)
            return;
        // Freeing comes first so that a new request can take the same item in this frame. A
        // Dictionary allows Remove while it is enumerated, but not adding.
        foreach (var (request, item) in shown)
            if (!request.Exists)
            {
                item?.Node.Active = false;
                shown.Remove(request);
            }
        foreach (var request in returns)
        {
            // A null is stored too, so the lack of an item is reported once per request and not
            // each frame; that request stays without one.
            if (!shown.TryGetValue(request, out var item))
                (item = shown[request] = GetFreeItemSpawn())?.Init(request.Get<SpawnHeroEvent>().IdHero);
            item?.UpdateTimer(request.Get<Timer>().TimeLeft);
        }
    }

    SpawnHeroItem? GetFreeItemSpawn()
    {
        var item = Array.Find(items, item => !item.Node.Active);
        if (item == null)
            DebugUtils.Error(nameof(SpawnHeroContainer), "SpawnHeroContainer freeItem is null! Do Something!");
        item?.Node.Active = true;
        return item;
    }
}

/// <summary>A hero's card with the time until he is back.</summary>
public sealed class SpawnHeroItem : Component
{
    readonly CardView card = null!;
    readonly Label timerText = null!;
    int shownSeconds;

    public void Init(string heroId)
    {
        // No time of zero or more equals -1, so a reused item writes its label anew.
        shownSeconds = -1;
        if (HeroCard.Find(heroId) is { } hero)
            card.Show(hero);
    }

    public void UpdateTimer(float timeLeft)
    {
        // Rounded up: 2.1 shows as 3, and 0 only once the time is over.
        var seconds = (int)MathF.Ceiling(timeLeft);
        if (seconds != shownSeconds)
            timerText.Text = DateUtils.SecondsToMMSS(shownSeconds = seconds);
    }
}
