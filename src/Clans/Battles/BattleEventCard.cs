using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Kit;

namespace Vendral.Clans.Battles;

/// <summary>
/// Tells on the landing how the clan battle goes, and leads to its page. While it is there it keeps the event in step: it
/// has the standings loaded now and then, and the membership at each change of the <see cref="BattleEvent.State"/>.
/// </summary>
public sealed class BattleEventCard : EventCard
{
    const float TickPeriod = 1;

    /// <summary>In ticks.</summary>
    const int SynchronizePeriod = 30;

    readonly StandingsList standings = null!;
    readonly BattleClock clock = null!;

    /// <summary>Tells what can be won while there are no standings.</summary>
    readonly Node prizeNote = null!;
    readonly PrizeRow firstPrizes = null!;

    /// <summary>There is something to take.</summary>
    readonly Node rewardMark = null!;
    BattleEvent? battleEvent;
    CardState state;
    float tickTimer = TickPeriod;
    int synchronizeTimer = SynchronizePeriod;

    /// <summary>That there is no connection. It is told once, and again only after there was one.</summary>
    bool isErrorTold;

    public override bool UpdateCardWithEvent(ClanEvent? clanEvent)
    {
        if (clanEvent is not BattleEvent battle)
            return false;
        if (battleEvent == null)
            (battleEvent = battle).OnSynchronizeFinished += OnSynchronized;
        state = battle.State;
        ShowBattle(battle);
        return true;
    }

    public override void ExternalCheck()
    {
        if (battleEvent?.IsSynchronizeSuccess == false)
            Retry().Forget();
    }

    protected override void Created() => Node.Need<Button>().Clicked += () => FragmentsSystem.ShowBattleEvent();

    protected override void Update()
    {
        tickTimer -= Loop.Real.Delta;
        if (tickTimer > 0 || battleEvent == null)
            return;
        tickTimer = TickPeriod;
        OnTick(battleEvent);
    }

    protected override void Destroyed() => battleEvent?.OnSynchronizeFinished -= OnSynchronized;

    void OnTick(BattleEvent battle)
    {
        var hasChanged = battle.State != state;
        if (!hasChanged && --synchronizeTimer > 0)
            return;
        synchronizeTimer = SynchronizePeriod;
        state = battle.State;
        if (state == CardState.EndingBattle)
            battle.SynchronizeBattle(force: hasChanged).Forget();
        else if (hasChanged || state is CardState.WaitBattle or CardState.Close)
            battle.Invalidate();
        else
            battle.SynchronizeBattle(force: false).Forget();
        // the landing looks whether there is still something to tell
        if (hasChanged)
            battle.InvokeEventStateChanged();
    }

    void OnSynchronized()
    {
        if (battleEvent?.IsSynchronizeSuccess == true)
            ShowBattle(battleEvent);
        else if (!isErrorTold)
            ShowError(() => Retry().Forget());
        isErrorTold = battleEvent?.IsSynchronizeSuccess == false;
    }

    async Task Retry()
    {
        await battleEvent.Needed().SynchronizeBattle(force: true);
        if (!Gone && !battleEvent.IsSynchronizeSuccess)
            ClanTexts.Warn("CLANS_ERROR_COMMON_DESCRIPTION");
    }

    void ShowBattle(BattleEvent battle)
    {
        clock.Show(battle);
        standings.Show(battle.Standings);
        prizeNote.Active = battle.Standings.Count == 0;
        if (prizeNote.Active)
            firstPrizes.Show(ClanCore.Current.Params.Events.Battle.ClanPrizes.FirstOrDefault());
        rewardMark.Active = battle.State == CardState.EndBattle;
    }
}
