using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Perks;

/// <summary>
/// The lasting advantages of the player's clan. The server has their levels; what it told last is kept, so that they
/// count at once after a start.
/// </summary>
public sealed class PerksStorage : ClanModule
{
    readonly ClanCore core;
    long maxSpheres;

    /// <summary>In unix seconds.</summary>
    long invalidateTime;

    /// <summary>Only kept in the save.</summary>
    string lastScoredToken = "";

    public PerksStorage(ClanCore core)
    {
        this.core = core;
        core.OnMainInfo += info =>
        {
            UpdateActivePerks(info?.ActivePerks ?? []);
            if (core.State.Clan is { } clan && info != null)
                core.Defaults.SettleDebts(
                    PlaceOfSpendResources.PerksReset,
                    ActivePerks.Count == 0 ? ResetOf(clan) : ""
                );
        };
        core.State.OnClanChanged += clan =>
        {
            if (clan == null)
                (Perks, Spheres) = (0, 0);
        };
        new Node("perks", Scenes.Persistent).Add<PerksSync>().Storage = this;
    }

    /// <summary>Levels or counters may have changed.</summary>
    public event Block? OnUpdated;

    public override string SaveKey => "prksstrg";

    /// <summary>What the game's perks are. It sets them when it connects.</summary>
    public PerkCache PerkCache { get; set; } = new([]);

    /// <summary>Those that have been raised.</summary>
    public IReadOnlyList<GamePerk> ActivePerks { get; private set; } = [];

    /// <summary>Points that the clan can spend.</summary>
    public long Perks { get; private set; }
    public long MaxPerkLevel { get; private set; }

    /// <summary>Wins towards the next point.</summary>
    public long Spheres { get; private set; }

    /// <summary>Wins for one point.</summary>
    public long MaxSpheres => maxSpheres > 0 ? maxSpheres : Config.DefaultMaxSpheres;
    public PDouble PerksResetPrice => Config.PerksResetCost;

    PerksStorageConfig Config => core.Params.Perks;
    string PlayerId => core.Game.PlayerId;

    /// <summary>At level 0 where it has not been raised.</summary>
    public GamePerk LevelOf(long perkId) => ActivePerks.FirstOrDefault(active => active.Id == perkId) ?? new(perkId, 0);

    /// <summary>Only moderators of the clan may, where its points are enough for the next level.</summary>
    public bool CanSpendPerk(PerkData perk)
    {
        var next = LevelOf(perk.Id).Level + 1;
        return core.ClanWhere(ClanRole.Moderator) != null
            && next <= MaxPerkLevel
            && perk.LevelDataProvider.GetLevelUpPrice(next) <= Perks;
    }

    public bool CanSpendAnyPerk() => PerkCache.Perks.Any(CanSpendPerk);

    /// <summary>What a reset gives back.</summary>
    public long GetResetPointsCount() =>
        PerkCache.Perks.Sum(perk => perk.LevelDataProvider.GetTotalPointsToLevel(LevelOf(perk.Id).Level));

    public Task<AsyncResult> LevelUpPerk(long perkId) =>
        core.Wishes.Ask((nameof(LevelUpPerk), perkId), () => LevelUp(perkId));

    async Task<AsyncResult> LevelUp(long perkId)
    {
        if (core.ClanWhere(ClanRole.Member) is not { } clan)
            return AsyncResult.Failure(-1, null);
        var answer = await core.Connection.LevelUpPerk(PlayerId, perkId);
        if (!answer.Success)
            return await Clear(answer.Outcome);
        core.Analytics.OnClanPerkUpgraded(clan.Id, perkId);
        core.State.UserPerformImportantAction();
        // who has left before the answer came takes none of them along
        if (core.State.IsUserClan(clan))
            UpdateActivePerks(answer.Result);
        await LoadPerksAndSpheres();
        return default;
    }

    public async Task<AsyncResult> ResetPerks()
    {
        var result = await core.Pay(
            this,
            PerksResetPrice,
            PlaceOfSpendResources.PerksReset,
            () => core.Connection.ResetPerks(PlayerId),
            () => UpdateActivePerks([]),
            preferConfirmation: false,
            proof: () => ResetOf(core.State.Clan)
        );
        if (result.Success)
            await LoadPerksAndSpheres();
        else if (result.ErrorCode is not (GameErrorCodes.NotEnoughMoney or CrystalPayment.AlreadyPaying))
            ClanTexts.Warn("CLANS_PERKS_RESET_ERROR", await Clear(result));
        return result;
    }

    /// <summary>For the game to report the player's wins.</summary>
    public void SpheresGain(long deltaSpheres)
    {
        if (core.State.Role.IsClanMember())
            core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.PerksXpGain, deltaSpheres);
    }

    /// <summary>A failure leaves the counters as they were.</summary>
    public async Task LoadPerksAndSpheres()
    {
        if (core.ClanWhere(ClanRole.Member) is not { } clan)
            return;
        // he may have left meanwhile
        if (
            await core.Connection.GetPerksAndSpheres(PlayerId) is not { Result: { } answer }
            || !core.State.IsUserClan(clan)
        )
            return;
        (Perks, MaxPerkLevel) = (answer.AvailablePerksCount, answer.MaxPerkLevel);
        (Spheres, maxSpheres) = (answer.SpheresCount, answer.MaxSpheresCount);
        OnUpdated.SafeInvoke();
    }

    /// <summary>Others may have raised or reset a perk, so the server is asked from time to time.</summary>
    public void TryToValidateWithServer()
    {
        if (
            core.ClanWhere(ClanRole.Member) == null
            || TimeModule.TimeTill(invalidateTime, Config.ValidateInterval) >= 0
        )
            return;
        invalidateTime = TimeModule.ActualTime + Config.ValidateInterval;
        LoadPerksAndSpheres().Forget();
        core.ValidateUserInfo().Forget();
    }

    public override JsonNode ToJson()
    {
        var data = new JsonObject
        {
            ["inv_tm"] = invalidateTime,
            ["actv_prk"] = new JsonArray([
                .. ActivePerks.Select(perk => new JsonObject { ["perk_id"] = perk.Id, ["level"] = perk.Level }),
            ]),
            ["prk"] = Perks,
            ["mx_prk_lvl"] = MaxPerkLevel,
            ["sphr"] = Spheres,
            ["mxsphr"] = MaxSpheres,
        };
        if (lastScoredToken != "")
            data["lst_scrd_tkn"] = lastScoredToken;
        return data;
    }

    public override void FromJson(JsonNode data)
    {
        invalidateTime = data.Long("inv_tm");
        lastScoredToken = data.Text("lst_scrd_tkn");
        ActivePerks = GamePerk.ReadAll(data, "actv_prk") ?? [];
        (Perks, MaxPerkLevel) = (data.Long("prk"), data.Long("mx_prk_lvl"));
        (Spheres, maxSpheres) = (data.Long("sphr"), data.Long("mxsphr"));
    }

    static string ResetOf(Clan? clan) => ClanCore.InThisHour($"{clan?.Id}");

    async Task<AsyncResult> Clear(AsyncResult failure)
    {
        await core.Clear(failure);
        if (failure.IsUnanswered)
            await LoadPerksAndSpheres();
        return failure;
    }

    void UpdateActivePerks(IReadOnlyList<GamePerk>? activePerks)
    {
        ActivePerks = activePerks ?? [];
        core.Saves.Save(SavePriority.Default);
        OnUpdated.SafeInvoke();
    }
}

/// <summary>The perks of a game.</summary>
public sealed class PerkCache(IReadOnlyList<PerkData> perks)
{
    public IReadOnlyList<PerkData> Perks => perks;

    public PerkData? FindById(long id) => perks.FirstOrDefault(perk => perk.Id == id);
}

sealed class PerksSync : Component
{
    public PerksStorage? Storage;

    protected override void Update() => Storage?.TryToValidateWithServer();
}

sealed class PerksFactory : IClanModuleFactory
{
    public ClanModuleKind Kind => ClanModuleKind.Perks;

    public ClanModule Create(ClanCore core) => new PerksStorage(core);
}

public static class PerksExtensions
{
    extension(State state)
    {
        /// <summary>Null when it is switched off.</summary>
        public PerksStorage? PerksStorage => state.ClanModules.Get<PerksStorage>();
    }
}
