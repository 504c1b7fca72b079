using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta;

/// <summary>All that opens by itself over the main menu. Of those that are due, the first comes.</summary>
public enum HubPopup
{
    // these always come, one after another
    AbandonedBattle,
    VersusMap,
    WinChest,
    News,
    Offer,

    // these share one turn
    Calendar,
    Takings,
    KeysBox,
    Interstitial,
    Rating,
}

/// <summary>
/// Keeps the main menu calm. A start and the end of a battle each give one turn; any popup uses it up, and what does
/// not always come stays due until the next one.
/// </summary>
public sealed class HubPopups
{
    readonly SortedList<HubPopup, (Func<bool> IsDue, Func<Task> Open)> popups = [];
    readonly StorylineState storyline;
    readonly int battlesAtStart;

    /// <summary>The number of battles that were over when a turn was last used up.</summary>
    int? usedAt;
    bool isOpening;

    public HubPopups(StorylineState storyline)
    {
        this.storyline = storyline;
        battlesAtStart = storyline.BattleCount;
        DI.Add(this, "core");
    }

    /// <summary>No battle has ended since the program was started.</summary>
    public bool IsAfterStart => storyline.BattleCount == battlesAtStart;

    /// <summary>Takes the place of one that was set before.</summary>
    /// <param name="isDue">Asked often, so it makes no garbage.</param>
    /// <param name="open">Ends when the popup is up, or has been shown.</param>
    public void Set(HubPopup popup, Func<bool> isDue, Func<Task> open) => popups[popup] = (isDue, open);

    /// <summary>The player looks at the main menu, and nothing lies over it.</summary>
    /// <param name="isSettled">No reward is on its way to a counter.</param>
    public void OpenNext(bool isSettled)
    {
        if (isOpening)
            return;
        var hasTurn = isSettled && usedAt != storyline.BattleCount;
        for (var i = 0; i < popups.Count && (hasTurn || popups.GetKeyAtIndex(i) <= HubPopup.Offer); i++)
        {
            var (isDue, open) = popups.GetValueAtIndex(i);
            if (!isDue())
                continue;
            Open(open).Forget();
            return;
        }
        // what falls due later, while the player is busy here, must not jump at him
        if (hasTurn)
            usedAt = storyline.BattleCount;
    }

    async Task Open(Func<Task> open)
    {
        (usedAt, isOpening) = (storyline.BattleCount, true);
        try
        {
            await open();
        }
        finally
        {
            isOpening = false;
        }
    }
}
