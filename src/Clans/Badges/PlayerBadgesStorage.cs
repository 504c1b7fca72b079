using System.Text.Json.Nodes;
using R3;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Codes;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.PVPArena;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Badges;

/// <summary>
/// Counts what the player does, and gives him badges for it. They are part of his profile, which the game keeps and shows
/// to others; the clan hears of each new level.
/// </summary>
public sealed class PlayerBadgesStorage(ClanCore core) : BadgesStorage(core), IBadgePictures, IPVPArenaBadges
{
    const string BuyErrorKey = "CLANS_PLAYER_BADGES_BUY_ERROR";

    /// <summary>Checks between two tries to reach a clan server that keeps failing.</summary>
    const int LongestRetryPause = 12;

    /// <summary>Levels that the clan server has not confirmed, by the badge.</summary>
    readonly Dictionary<string, int> notAppliedBadges = [];
    bool isBlocked = core.Params.PlayerBadges.StartWithBlockedPeriodicCheck;
    bool firstLaunchProcessed;
    PlayerBadgesCodeAdapter? codes;
    double secondsToCheck;

    /// <summary>Checks until the next try, and from that one to the one after it.</summary>
    int checksToRetry;
    int retryPause = 1;

    event Block? IBadgePictures.OnBadgesUpdated
    {
        add => OnBadgesUpdate += value;
        remove => OnBadgesUpdate -= value;
    }

    public override string SaveKey => "plrbdgs";
    public override IEnumerable<IBadge> BadgeList => Badges;

    /// <summary>The badge that the player wears.</summary>
    public ActiveBadge? ActiveBadge => Core.Game.ActiveBadge is { Id: { Length: > 0 } } worn ? worn : null;

    bool IPVPArenaBadges.TopLeagueBadgeUnlocked => FindBadgeById(PlayerBadgeIds.ArenaTopLeague) is { Unlocked: true };
    AddressableSprite? IPVPArenaBadges.TopLeagueBadgeIcon =>
        BadgeDataContainer.GetLargeIcon(PlayerBadgeIds.ArenaTopLeague, 1);

    IEnumerable<PlayerBadge> Badges => Core.Game.UnlockedBadges;

    public AddressableSprite? GetSmallIcon(string id, int level) => BadgeDataContainer.GetSmallIcon(id, level);

    /// <summary>The one way in which progress enters. A badge that the game lacks, or that is complete, does nothing.</summary>
    /// <param name="isDeltaProgress">It is added to what he has; otherwise it takes its place.</param>
    public void UpdateBadgeProgress(string id, double progress = 1, bool isDeltaProgress = true)
    {
        if (FindGameBadgeById(id) is not { } game || LevelOf(id) >= game.MaxLevel)
            return;
        var reached = FindBadgeById(id)?.CurrentProgressValue ?? 0;
        var sum = isDeltaProgress ? reached + progress : progress;
        if (sum == reached)
            return;
        var badge = Own(id);
        badge.CurrentProgressValue = sum;
        var level = badge.Level;
        while (level < game.MaxLevel && game.GetUpgradeValue(level) <= sum)
            level++;
        if (level > badge.Level)
            Raise(badge, level, BadgeType.Achievable);
        UpdateBadges();
    }

    /// <summary>Sells the next level.</summary>
    public async Task<AsyncResult> BuyBadge(string id)
    {
        if (id.Length == 0)
            return AsyncResult.Failure(1, "Badge id is null!");
        if (FindGameBadgeById(id) is not { } game)
            return AsyncResult.Failure(3, "Game badge was not found!");
        var level = LevelOf(id);
        if (level >= game.MaxLevel)
            return AsyncResult.Failure(4, "Badge have maximum level!");
        if (game.GetPrice(level) is not { } price)
            return AsyncResult.Failure(5, "Price is null!");
        var paid = await Core.Pay(id, price, PlaceOfSpendResources.BuyPlayerBadge, IsStillNext, Deliver);
        // the second click of two fails while the first one buys it
        if (!paid.Success && paid.ErrorCode != CrystalPayment.AlreadyPaying)
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get(BuyErrorKey));
        return paid;

        Task<AsyncResult> IsStillNext() =>
            Task.FromResult(LevelOf(id) == level ? default : AsyncResult.Failure(4, "It was gained meanwhile."));

        void Deliver()
        {
            Raise(Own(id), level + 1, BadgeType.Purchasable);
            UpdateBadges();
        }
    }

    /// <summary>Null takes it off. Who has no subscription wears none.</summary>
    public void SetActiveBadge(string? id, int level = 0)
    {
        if (id != null && !CanSetActiveBadge)
            return;
        Core.Game.ActiveBadge = id == null ? null : new(id, level);
        Core.Saves.Save(SavePriority.Default);
        UpdateBadges();
    }

    /// <summary>Offers the subscription to a player who has none.</summary>
    public async Task<AsyncResult> WearBadge(string id, int level)
    {
        if (!CanSetActiveBadge && await AsyncResult.Of(Core.Game.PurchaseSubscription) is { Success: false } failure)
            return failure;
        SetActiveBadge(id, level);
        return default;
    }

    public void ResetBadge(string id)
    {
        if (FindBadgeById(id) == null)
            return;
        if (ActiveBadge?.Id == id)
            Core.Game.ActiveBadge = null;
        Core.Game.UnlockedBadges = Badges.Where(badge => badge.Id != id);
        UpdateBadges();
    }

    /// <summary>For the game to call when its player can see what he earns.</summary>
    public void UnblockPeriodicCheck()
    {
        if (!isBlocked)
            return;
        isBlocked = false;
        CheckBadges();
    }

    bool IPVPArenaBadges.HasSeasonBadge(int season) => FindGameBadgeById(PlayerBadgeIds.ArenaSeason(season)) != null;

    void IPVPArenaBadges.UpdatePVPArenaSeasonProgress(int season) =>
        UpdateBadgeProgress(PlayerBadgeIds.ArenaSeason(season), season, isDeltaProgress: false);

    void IPVPArenaBadges.UpdatePVPArenaTopLeagueProgress() =>
        UpdateBadgeProgress(PlayerBadgeIds.ArenaTopLeague, 1, isDeltaProgress: false);

    public override void OnGameConnected()
    {
        AddConfig(Core.Game.PlayerBadgesConfig?.BadgeConfigurations ?? []);
        AddConfig(CoreBadgesConfig.Read("players").OfModules(Core.Configuration.ModulesConfig));
        foreach (var (id, levels) in Core.Params.PlayerBadges.Badges)
            FindGameBadgeById(id)?.FromJson(levels);
        VNGC.Features.PVPArena()?.Badges = this;
        Core.OnMessageSent += kind =>
        {
            if (kind != SentMessageKind.Advertisement)
                UpdateBadgeProgress(PlayerBadgeIds.TotalMessages);
        };
        Core.OnMainInfo += _ => CheckMembership();
        codes?.OnBadgesInitialized();
        VNGC.Features.Chronometer()?.Ticked.Subscribe(tick => Tick(tick.DeltaSeconds));
    }

    public override JsonNode ToJson()
    {
        var json = new JsonObject { ["frst_lnch_prcssd"] = firstLaunchProcessed };
        if (notAppliedBadges.Count > 0)
            json["badges_list"] = BadgeLevels.ToJson(notAppliedBadges);
        return json;
    }

    public override void FromJson(JsonNode data)
    {
        firstLaunchProcessed = data.Bool("frst_lnch_prcssd");
        BadgeLevels.Read(data.Get("badges_list"), notAppliedBadges);
    }

    int LevelOf(string id) => FindBadgeById(id)?.Level ?? 0;

    PlayerBadge Own(string id)
    {
        if (Badges.FirstOrDefault(badge => badge.Id == id) is { } known)
            return known;
        var added = new PlayerBadge(id);
        Core.Game.UnlockedBadges = Badges.Append(added);
        return added;
    }

    void Raise(PlayerBadge badge, int level, BadgeType type)
    {
        (badge.Level, badge.Type) = (level, type);
        // has the game tell the others
        Core.Game.UnlockedBadges = Badges;
        Core.Saves.Save(SavePriority.Important);
        if (FindGameBadgeById(badge.Id) is { HasSynchronization: true } && Core.ClanWhere(ClanRole.Member) != null)
        {
            notAppliedBadges[badge.Id] = level;
            Send(badge.Id, level).Forget();
        }
        if (Core.State.Registered || type == BadgeType.Purchasable)
            VNGC.Features.Alerts().AddAlert(new NewPlayerBadgeAlert(this, badge.Id, level));
    }

    /// <summary>What does not get through is sent again at a later check, also after a restart.</summary>
    async Task Send(string id, int level)
    {
        var answer = await Core.Connection.SendBadge(Core.Game.PlayerId, id, level);
        if (!answer.Success)
            Logger.Warning(nameof(PlayerBadgesStorage), $"SendBadge Error: [{answer.ErrorCode}] {answer.ErrorMessage}");
        if (
            (answer.Success || answer.ErrorCode == ClanErrorCodes.UnknownBadge)
            && notAppliedBadges.GetValueOrDefault(id) == level
        )
            notAppliedBadges.Remove(id);
    }

    /// <summary>After each failure it waits twice as long.</summary>
    async Task SendAgain()
    {
        if (
            notAppliedBadges.Count == 0
            || Core.ClanWhere(ClanRole.Member) == null
            || !Network.IsReachable
            || --checksToRetry > 0
        )
            return;
        checksToRetry = retryPause;
        retryPause = Math.Min(2 * retryPause, LongestRetryPause);
        await Task.WhenAll(notAppliedBadges.ToArray().Select(badge => Send(badge.Key, badge.Value)));
        if (notAppliedBadges.Count == 0)
            (checksToRetry, retryPause) = (0, 1);
    }

    void Tick(long seconds)
    {
        CheckSubscription();
        if (!isBlocked && (secondsToCheck -= seconds) <= 0)
            CheckBadges();
    }

    void CheckBadges()
    {
        secondsToCheck = Core.Params.PlayerBadges.UpdateInterval;
        SendAgain().Forget();
        var days = DateUtils.SecondsToFullDays(TimeModule.ActualTime - Core.Game.StartGameDate);
        UpdateBadgeProgress(PlayerBadgeIds.LifeTime, days, isDeltaProgress: false);
        CheckMembership();
    }

    void CheckMembership()
    {
        if (!Core.State.Initialized)
            return;
        CountEarlierWins();
        if (Core.ClanWhere(ClanRole.Member) == null)
            return;
        if (Core.State.Role.IsModerator())
            UpdateBadgeProgress(PlayerBadgeIds.BecameModerator, 1, isDeltaProgress: false);
        // a clan ends with its administrator, so he is the one who founded it
        if (Core.State.Role.IsAdministrator())
            UpdateBadgeProgress(PlayerBadgeIds.ClanCreated, 1, isDeltaProgress: false);
    }

    /// <summary>Only for a clan that he was in before there were badges: what he won without one was for nobody.</summary>
    void CountEarlierWins()
    {
        if (firstLaunchProcessed || FindGameBadgeById(PlayerBadgeIds.PerksXpGain) == null)
            return;
        firstLaunchProcessed = true;
        if (Core.ClanWhere(ClanRole.Member) != null && Core.Game.Spheres > 0)
            UpdateBadgeProgress(PlayerBadgeIds.PerksXpGain, Core.Game.Spheres);
    }

    void CheckSubscription()
    {
        if (CanSetActiveBadge)
        {
            UpdateBadgeProgress(PlayerBadgeIds.Subscription, 1, isDeltaProgress: false);
            return;
        }
        ResetBadge(PlayerBadgeIds.Subscription);
        if (ActiveBadge != null)
            SetActiveBadge(null);
    }

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.PlayerBadges;

        public ClanModule Create(ClanCore core)
        {
            var storage = new PlayerBadgesStorage(core);
            VNGC.Features.Codes()?.AddCoreCodesAdapter(storage.codes = new(storage));
            return storage;
        }
    }
}
