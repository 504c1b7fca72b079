using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Clans.Versus;

/// <summary>
/// For some days the player's clan and its rivals fight for the points of a map. The server counts stars, energy and
/// chests; this asks it, and keeps what it has not heard yet. A game takes part by <see cref="Initialize"/>.
/// </summary>
public sealed partial class VersusEvent(ClanCore core) : ClanEvent
{
    static readonly AsyncResult disabled = AsyncResult.Failure(-1, "Event disabled from config!");

    IVersusEventGameModule? gameModule;
    IVersusEventConfig? config;
    IVersusGeneratedEventState? generatedEventState;
    JsonNode? generatedEventStateSave;
    Task<AsyncResult<VersusEventData>>? asking;

    /// <summary>In unix seconds.</summary>
    long askedAt;

    public static VersusEvent? Current => VNGC.Features.Clans()?.Core.State.EventsCore?.Get<VersusEvent>();

    public override EventType EventType => EventType.Versus;
    public override bool EventInProccess => Data?.EndTime > TimeModule.ActualTime;
    public override bool HasPrize => IsRewardDue;
    public override string SaveKey => "vrssEvnt";

    public VersusEventState State { get; } = new();

    /// <summary>The last standings; null until a member has asked for them.</summary>
    public VersusEventData? Data { get; private set; }

    public IVersusEventGameModule GameModule => gameModule.Needed();

    public bool IsVersusEnabled => core.Configuration.ClanEvents.VersusEventEnabled && gameModule != null;

    string PlayerId => core.Game.PlayerId;

    public void Initialize(IVersusEventGameModule eventGameModule, IVersusEventConfig eventConfig)
    {
        (gameModule, config) = (eventGameModule, eventConfig);
        if (!IsVersusEnabled)
            return;
        generatedEventState = eventGameModule.CreateStateInstance();
        generatedEventState.FromJson(generatedEventStateSave);
        core.State.OnClanChanged += OnClanChanged;
        core.OnMainInfo += _ => KeepFresh();
        OnClanChanged(core.State.Clan);
        RepeatClaims();
    }

    /// <summary>Asks for the standings; all who do so meanwhile get the same answer. Only a member may.</summary>
    public Task<AsyncResult<VersusEventData>> GetMainInfo() =>
        asking is { IsCompleted: false } ? asking : asking = Ask();

    /// <summary>
    /// For every frame in which somebody looks: asks again once the end or the next energy should have come, and then now and
    /// then until it has.
    /// </summary>
    public void KeepFresh()
    {
        if (
            Data is { BattleFinished: false } data
            && (IsDue(VersusEventEnergyData.ConvertTimeStamp(data.EndTime)) || IsDue(State.EnergyState.EnergyRegenDate))
        )
            GetMainInfo().Forget();

        bool IsDue(long time) =>
            time >= 0
            && time <= TimeModule.ActualTime
            && (
                askedAt < time
                || Math.Abs(TimeModule.ActualTime - askedAt) >= VersusEventViewConfig.Current.UpdateInfoDelay
            );
    }

    /// <summary>From 1; 0 for a clan that takes no part.</summary>
    public int GetPlaceByClanId(string? clanId) =>
        Data?.VersusEventPointsResultsData.ClansPlaces.GetValueOrDefault(clanId ?? "") ?? 0;

    public int GetCurrentPlaceByClan() => GetPlaceByClanId(core.State.User?.ClanId);

    public override JsonNode ToJson()
    {
        var json = new JsonObject { ["state"] = State.ToJson() };
        if (generatedEventState != null)
            json["saveable"] = generatedEventState.ToJson();
        return json;
    }

    public override void FromJson(JsonNode? data)
    {
        if (data is not JsonObject)
            return;
        generatedEventStateSave = data.Get("saveable")?.DeepClone();
        State.FromJson(data.Get("state"));
    }

    protected override void ExecuteEvent() => GameModule.OnEventExecuted();

    void OnClanChanged(Clan? clan)
    {
        // the standings are those of the clan that he has left
        if (Data != null && !Data.VersusEventPointsData.ClansTotalPoints.ContainsKey(clan?.Id ?? ""))
        {
            Data = null;
            InvokeEventStateChanged();
        }
        if (core.ClanWhere(ClanRole.Member) != null)
            GetMainInfo().Forget();
    }

    async Task<AsyncResult<VersusEventData>> Ask()
    {
        if (!IsVersusEnabled)
            return Failed(disabled);
        if (core.ClanWhere(ClanRole.Member) is not { } clan)
            return Failed(AsyncResult.Failure(ClanErrorCodes.NotAllowed, "Only members take part."));
        askedAt = TimeModule.ActualTime;
        await Settle();
        var answer = await core.Connection.GetVersusEventInfo(PlayerId);
        for (var i = 0; i < config.Needed().GetInfoRepeatCounter && !answer.Success; i++)
            answer = await core.Connection.GetVersusEventInfo(PlayerId);
        if (!answer.Success)
        {
            DebugUtils.LogMsg(this, $"GetMainInfo FAIL {answer.ErrorCode} {answer.ErrorMessage}");
            return answer;
        }
        if (await Complete(answer.Result) is { Success: false } incomplete)
            return Failed(incomplete);
        // he may have left meanwhile
        if (!core.State.IsUserClan(clan))
            return await Ask();
        // an event that was over before the clan was founded has no result for it
        var isOwn =
            answer.Result is { BattleFinished: false } or { RewardStatus: EventRewardStatus.RewardAvailable }
            || clan.CreateUtcDate < answer.Result.EndTime;
        Data = isOwn ? answer.Result : null;
        InvokeEventStateChanged();
        return answer;
    }

    /// <summary>Adds the players and clans of which it tells, and begins anew where it tells of another event.</summary>
    async Task<AsyncResult> Complete(VersusEventData data)
    {
        var standings = data.BattleFinished ? data.VersusEventPointsResultsData : data.VersusEventPointsData;
        var (players, clans) = (
            core.ProfileCache.LoadPlayersAsync(data.UserTotalPoints.Keys),
            core.Connection.GetClans([.. standings.ClansTotalPoints.Keys])
        );
        if (await players is { Success: false } noPlayers)
            return noPlayers;
        if (await clans is { Success: false } noClans)
            return noClans.Outcome;
        data.PlayerList = [.. data.UserTotalPoints.Keys.Select(core.ProfileCache.GetCachedPlayer)];
        data.ClanList =
        [
            .. (await clans).Result.Needed().DistinctBy(clan => clan.Id).OrderByDescending(core.State.IsUserClan),
        ];
        data.ClanColorIds = data.ClanList.Index().ToDictionary(clan => clan.Item.Id, clan => clan.Index + 1);

        if (data.EndTime != State.VersusEventInfo.EndDate)
        {
            var generated = await GameModule.GenerateEvent();
            if (!generated.Success)
                return generated.Outcome;
            generatedEventState = generated.Result;
            State.VersusEventInfo.Reset();
            State.VersusEventInfo.EndDate = data.EndTime;
            State.IsFightPaid = false;
        }
        Take(data.VersusEventEnergyData);
        core.Defaults.SettleDebts(PlaceOfSpendResources.VersusEvent, StandingAt(State.EnergyState.BuysLeft));
        return default;
    }

    void Take(VersusEventEnergyData? energy)
    {
        if (energy != null)
            State.EnergyState.FromEnergyData(energy);
    }

    static AsyncResult<VersusEventData> Failed(AsyncResult failure) =>
        new(failure.ErrorCodeOrDefault, failure.ErrorMessage);
}
