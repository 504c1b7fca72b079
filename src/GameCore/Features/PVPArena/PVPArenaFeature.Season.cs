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
    }

    /// <summary>Takes each state in once, whoever has asked for it.</summary>
    void SynchronizeLocalState()
    {
        if (ActualState is not { } actual || actual == reconciled)
            return;
        reconciled = actual;
        if (actual.Season != State.SeasonId || actual.EndTime != State.EndTime)
        {
            ResetLocalState(actual);
            return;
        }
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
        // a server that has lost its file begins to count anew, and a clock that was set forward and back brings a season
        // twice; what this season has paid it has paid
        var isSameSeason =
            actual.EndTime == State.PaidUntil
            || actual.Season <= State.SeasonId && State.EndTime > chronometer.ActualTime;
        State = new(isSameSeason ? State : new())
        {
            SeasonId = actual.Season,
            EndTime = actual.EndTime ?? 0,
            PaidUntil = Math.Max(actual.EndTime ?? 0, isSameSeason ? State.PaidUntil : 0),
            CurrentLeague = actual.PlayerLeague,
            EndedSeason = State.EndedSeason,
            OwedEnergy = State.OwedEnergy,
        };
    }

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
            ended.League >= Configuration.LeagueToGetBadge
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
