using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.PVPArena;

// The chest for victories, what leagues pay, and badges.
public sealed partial class PVPArenaFeature
{
    public event PVPArenaLeagueRewardAvailableEventHandler? LeagueRewardAvailable;

    /// <summary>While nobody keeps badges, none are given.</summary>
    public IPVPArenaBadges? Badges { get; set; }

    /// <summary>The chest.</summary>
    public bool CanTakeReward =>
        !WinChestTimerActive
        && (
            Configuration.RewardForVictories
                ? State.VictoryCount >= Configuration.VictoriesToGetReward
                : ActualState is { CanTakeReward: true }
        );

    /// <summary>The play time from which victories in this league count again; -1 for none.</summary>
    public long CurrentWinChestTimer => State.WinChestEndTimeByLeague.GetValueOrDefault(State.CurrentLeague, -1);
    public bool WinChestTimerActive => CurrentWinChestTimer > chronometer.TotalTime;
    public bool CanTakeLeagueReward => Configuration.Leagues.Any(league => IsLeagueRewardPending(league.League));

    public bool IsLeagueRewardPending(int league) =>
        Configuration.RewardForLeagueProgression && State.PendingLeagueRewards.Contains(league);

    /// <summary>Tells the server; the next state shows it.</summary>
    public Task<AsyncResult> TakeRewardAsync() => synchronizer.TakeReward();

    /// <summary>The victories are spent only for a chest that the game did grant.</summary>
    public void RequestRewardCollection(Block? onSuccess, FailBlock? onFail) =>
        Adapter.CollectReward(
            () =>
            {
                if (Configuration is { RewardForVictories: true, VictoriesToGetReward: { } price })
                    State.ExchangeVictoriesForReward(price);
                if (Configuration.WinChestTimerEnabled)
                    State.SetLeagueTime(State.CurrentLeague, chronometer.TotalTime + Configuration.WinChestResetTime);
                onSuccess.SafeInvoke();
            },
            onFail
        );

    public void RequestLeagueRewardScreen(int league) => Adapter.OpenLeagueRewardScreen(league);

    /// <summary>Does nothing for one that is not pending.</summary>
    public void TakeLeagueReward(int league)
    {
        if (!IsLeagueRewardPending(league))
            return;
        State.TakeRewardForLeague(league);
        Adapter.CollectLeagueReward(league);
    }

    /// <summary>The lowest league that gets the badge of this season; null where there is no such badge.</summary>
    public int? GetBadgeLeague(int season) =>
        Badges?.HasSeasonBadge(season) == true ? Configuration.LeagueToGetBadge : null;

    /// <summary>For the season that has ended and was not yet shown, as the next one.</summary>
    public void TryAddSeasonBadge()
    {
        if (State.EndedSeason is { } ended && ended.League >= GetBadgeLeague(ended.Season))
            Badges?.UpdatePVPArenaSeasonProgress(ended.Season);
    }

    public void TryAddTopLeagueBadge()
    {
        var isEarned = Configuration.TopLeagueBadgeEnabled && State.EndedSeason?.League == Configuration.LeagueCount;
        if (!isEarned || Badges is not { TopLeagueBadgeUnlocked: false })
            return;
        alerts.AddAlert(new PVPArenaTopLeagueBadgeAlert(Configuration.LeagueCount, Badges.TopLeagueBadgeIcon));
        Badges.UpdatePVPArenaTopLeagueProgress();
    }

    void OfferLeagueRewards(int reached)
    {
        if (!Configuration.RewardForLeagueProgression)
            return;
        for (var league = 2; league <= Math.Min(reached, Configuration.LeagueCount); league++)
        {
            if (State.PendingLeagueRewards.Contains(league) || State.ReceivedLeagueRewards.Contains(league))
                continue;
            State.AddAvailableRewardForLeague(league);
            LeagueRewardAvailable?.Invoke(this, new(league));
        }
    }
}
