using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>Which of the things that have happened are told now.</summary>
public sealed record PVPArenaEventProcessingOptions
{
    public static readonly PVPArenaEventProcessingOptions Default = new();

    public bool ShowSeasonEnd { get; init; } = true;
    public bool ShowOfflineBattles { get; init; } = true;
    public bool ShowLeagueChange { get; init; }

    /// <summary>The server is asked also while the kept state is fresh.</summary>
    public bool Force { get; init; }
}

// The season's record follows the server's states, and what has gathered in it becomes alerts.
public sealed partial class PVPArenaFeature
{
    /// <summary>By which play time and a server may differ at the end of a season, in seconds.</summary>
    const long SeasonSlack = 3600;

    PVPArenaState? reconciled;
    EndedSeason? announced;

    public event PVPArenaLeagueChangedEventHandler? LeagueChanged;

    public async Task ProcessAccumulatedEvents(bool isCut, PVPArenaEventProcessingOptions options)
    {
        if ((await SynchronizeStateAsync(isCut, options.Force)).Result is not { } actual)
            return;
        if (SeasonEnded)
            NoteSeasonEnd(actual.PlayerLeague);
        if (options.ShowSeasonEnd)
            AnnounceSeasonEnd();
        if (SeasonEnded)
            return;
        if (options.ShowLeagueChange)
            AnnounceLeagueChange();
        if (options.ShowOfflineBattles)
            await TryToShowOfflineBattles();
    }

    /// <summary>Only now is it forgotten, so that leaving the game before that costs no badge.</summary>
    internal void OnSeasonEndShown()
    {
        TryAddSeasonBadge();
        TryAddTopLeagueBadge();
        State.EndedSeason = null;
        // the arena may have stayed open, and the next state is a minute away
        OfferLeagueRewards(State.CurrentLeague);
    }

    /// <summary>Takes each state in once, whoever has asked for it.</summary>
    void SynchronizeLocalState()
    {
        if (ActualState is not { } actual || actual == reconciled)
            return;
        reconciled = actual;
        // a server draws the end nearer where its clock was put back, and is further from it where it has lost its file
        var isNew = actual.Season != State.SeasonId || actual.EndTime > State.EndTime;
        if (isNew || State.IsPaidEarlier && !IsPaid)
        {
            ResetLocalState(actual);
            return;
        }
        State.EndTime = actual.EndTime ?? 0;
        State.PaidTill ??= PlayTimeAt(actual.EndTime);
        State.MaxPoints = Math.Max(State.MaxPoints, actual.PlayerPoints);
        if (State.CurrentLeague != actual.PlayerLeague)
            LeagueChanged?.Invoke(
                this,
                new(new(actual.PlayerLeague, actual.PlayerPoints, State.CurrentLeague, State.CurrentPoints))
            );
        (State.CurrentLeague, State.CurrentPoints) = (actual.PlayerLeague, actual.PlayerPoints);
        if (actual.OfflineState is { HasBattles: true })
            (State.OfflineBattles ??= new()).AddBattles(actual.OfflineState);
        OfferLeagueRewards(actual.PlayerLeague);
    }

    void ResetLocalState(PVPArenaState actual)
    {
        // a server that begins the next season at once never tells of one that has ended
        if (State.SeasonId > 0 && actual.Season > State.SeasonId)
            NoteSeasonEnd(State.CurrentLeague);
        // a server that has lost its file begins to count anew, and a clock that is set brings seasons at will; what was paid
        // for this one has been paid
        var isPaid = IsPaid;
        State = new(isPaid ? State : new())
        {
            SeasonId = actual.Season,
            EndTime = actual.EndTime ?? 0,
            PaidTill = isPaid ? State.PaidTill : PlayTimeAt(actual.EndTime),
            IsPaidEarlier = isPaid,
            CurrentLeague = actual.PlayerLeague,
            EndedSeason = State.EndedSeason,
            OwedEnergy = State.OwedEnergy,
        };
    }

    bool IsPaid => chronometer.TotalTime < State.PaidTill - SeasonSlack;

    long PlayTimeAt(long? moment) => chronometer.TotalTime + Math.Max(0, (moment ?? 0) - chronometer.ActualTime);

    /// <summary>One that is still untold stays: the player has not been to the arena since.</summary>
    void NoteSeasonEnd(int league)
    {
        if (!State.EndAlertShown)
            State.EndedSeason ??= new(State.SeasonId, league);
        State.EndAlertShown = true;
    }

    void AnnounceSeasonEnd()
    {
        if (State.EndedSeason is not { } ended || ReferenceEquals(ended, announced))
            return;
        announced = ended;
        alerts.AddAlert(
            ended.League >= GetBadgeLeague(ended.Season)
                ? new PVPArenaSeasonEndedWithBadgeAlert(ended.Season, ended.League)
                : new PVPArenaSeasonEndedWithoutBadgeAlert(ended.Season, ended.League)
        );
    }

    void AnnounceLeagueChange()
    {
        if (State.CurrentShownLeague == State.CurrentLeague)
            return;
        if (State.CurrentShownLeague is { } shown)
            alerts.AddAlert(
                new PVPArenaLeagueChangedAlert(
                    new(State.CurrentLeague, State.CurrentPoints, shown, State.CurrentShownPoints),
                    IsLeagueRewardPending(State.CurrentLeague)
                )
            );
        (State.CurrentShownLeague, State.CurrentShownPoints) = (State.CurrentLeague, State.CurrentPoints);
    }

    async Task TryToShowOfflineBattles()
    {
        var since = chronometer.TotalTime - State.RecentOfflineBattlesAlertTime;
        if (
            State.OfflineBattles is not { HasBattles: true } offline
            || since <= Configuration.OfflineBattlesAlertInterval
        )
            return;
        var enemies = await GetPlayersAsync(offline.Battles.Select(battle => battle.EnemyId).Distinct());
        if (!enemies.Success || State.OfflineBattles != offline)
            return;
        (State.OfflineBattles, State.RecentOfflineBattlesAlertTime) = (null, chronometer.TotalTime);
        Adapter.OpenOfflineBattlesScreen([
            .. from enemy in enemies.Result
            let first = offline.Battles.FirstOrDefault(battle => battle.EnemyId == enemy.Id)
            where first != null
            select new PVPArenaOfflineBattleItem(first, enemy),
        ]);
    }
}
