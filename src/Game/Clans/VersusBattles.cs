using System.Text.Json.Nodes;
using Vendral.Clans.Versus;
using Vendral.Clans.Wire;
using Vendral.Game.Arena;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Game.Clans;

/// <summary>
/// The game's side of the versus event: for a point of its map the player fights the next battle of the storyline, against
/// a deck that is the better the more stars the point gives. Found in the root "core".
/// </summary>
public sealed class VersusBattles : IVersusEventGameModule
{
    const int NoScore = -1;

    readonly GameState state;
    readonly VersusConfig config = DI.Need<IConfigsProvider>().GetConfig<VersusConfig>().Needed();
    readonly VersusEvent? versus = VersusEvent.Current;

    public VersusBattles(GameState state)
    {
        this.state = state;
        DI.Add(this, "core");
        versus?.Initialize(this, config);
        if (versus != null)
            VNGC.Features.Events()?.AddHandler(versus);
        DI.Need<HubPopups>()
            .Set(HubPopup.VersusMap, () => versus is { BattleStarted: true, PointInBattle: 0 }, ReturnToMap);
    }

    /// <summary>By how many rows the enemy's deck is better in the battle that begins.</summary>
    public int DeckLead =>
        versus is { PointInBattle: > 0 and var point, Data: { } data }
            ? Math.Max(0, data.PointsScore.ElementAtOrDefault(point - 1) - 1)
            : 0;

    /// <summary>Whoever calls saves the battle's result in the same frame.</summary>
    public void BattleEnded(bool isWin)
    {
        if (versus is not { PointInBattle: > 0 and var point })
            return;
        var isBossBeaten = isWin && GetPointById(point) is { IsBossPoint: true };
        versus.SendBattleFinished(point, isWin, isBossBeaten ? config.BossScore : NoScore);
    }

    /// <summary>Answers how to try it again; null for a battle that was not fought for a point.</summary>
    public Block? BattleCouldNotBegin()
    {
        if (versus is not { PointInBattle: > 0 and var point })
            return null;
        versus.CancelBattle();
        return () => versus.StartBattle(point).Forget();
    }

    public void OnEventExecuted() { }

    public Task<AsyncResult> TryStartBattle(int pointId, IVersusGeneratedEventState generatedEventState) =>
        DI.Need<ArenaManager>().StartBattle(isFree: true);

    public void BattleEndConfirmSuccess(VersusEventData versusEventData) => VersusEventScreens.OpenMap();

    public void ApplyReward(IReadOnlyList<IVersusEventRewardConfig> eventRewardBase) =>
        DI.Need<Granter>()
            .Grant(RewardCause.ClanEvent, eventRewardBase.Cast<VersusReward>().Select(reward => reward.Reward));

    public IVersusEventChest GetChestByPlace(int place) => config.ChestOf(place);

    public IVersusEventMapPoint? GetPointById(int id) => config.Points.FirstOrDefault(point => point.Id == id);

    public bool CanAttackPoint(IVersusEventMapPoint point) => IsActReached(point) && state.SlotsState.IsFull;

    public string GetAttackRestrictLocalized(IVersusEventMapPoint point) =>
        IsActReached(point)
            ? VNGC.Localization.Get("PVP_ARENA_TROUPE_NOT_FULL")
            : VNGC.Localization.Get("CLANS_VERSUS_NEEDS_ACT", [$"{point.RestrictValue}"]);

    public string GetMapPointLocalization(IVersusEventMapPoint point) =>
        VNGC.Localization.Get(((VersusPoint)point).Name);

    public Task<AsyncResult<IVersusGeneratedEventState>> GenerateEvent() =>
        Task.FromResult(new AsyncResult<IVersusGeneratedEventState>(CreateStateInstance()));

    public IVersusGeneratedEventState CreateStateInstance() => new NothingDrawn();

    /// <summary>Without a connection he stays in the main menu, and his result is told later.</summary>
    async Task ReturnToMap()
    {
        if (await versus.Needed().ConfirmBattleEnd() is { Success: false })
            VNGC.Features.WarnOfNoConnection();
    }

    bool IsActReached(IVersusEventMapPoint point) => state.ActivitiesState.Storyline.Act >= point.RestrictValue;

    /// <summary>Every event of this game has the same map.</summary>
    sealed class NothingDrawn : IVersusGeneratedEventState
    {
        public JsonNode ToJson() => new JsonObject();

        public void FromJson(JsonNode? data) { }
    }
}
