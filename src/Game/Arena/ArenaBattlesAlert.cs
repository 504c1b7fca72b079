using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.PVPArena;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.Arena;

/// <param name="IsAttack">It was the player who attacked.</param>
/// <param name="Change">Of the player's points, which is all that tells who has won.</param>
public sealed record ArenaBattle(IPlayer Rival, int Change, bool IsAttack);

/// <summary>A list of battles: against whom, and what they won or lost.</summary>
public sealed class ArenaBattlesAlert(string titleKey, Func<Task<AsyncResult<IReadOnlyList<ArenaBattle>>>> load) : Alert
{
    public string TitleKey => titleKey;
    public Func<Task<AsyncResult<IReadOnlyList<ArenaBattle>>>> Load => load;

    public static ArenaBattlesAlert OfOffline(IEnumerable<PVPArenaOfflineBattleItem> items)
    {
        IReadOnlyList<ArenaBattle> battles = [.. items.Select(i => new ArenaBattle(i.Player, i.Battle.Score, false))];
        return new(
            "PVP_ARENA_OFFLINE_BATTLES",
            () => Task.FromResult(new AsyncResult<IReadOnlyList<ArenaBattle>>(battles))
        );
    }

    public static ArenaBattlesAlert OfHistory(PVPArenaFeature arena) =>
        new(
            "PVP_ARENA_HISTORY",
            async () =>
            {
                var history = arena.ActualState?.BattlesHistory ?? [];
                var rivals = await arena.GetPlayersAsync(history.Select(battle => battle.EnemyId).Distinct());
                if (!rivals.Success)
                    return new(rivals.ErrorCodeOrDefault, rivals.ErrorMessage);
                return new([
                    .. from battle in history
                    join rival in rivals.Result on battle.EnemyId equals rival.Id
                    select new ArenaBattle(rival, battle.ScoreChange, battle.AttackInitiator),
                ]);
            }
        );
}

public sealed class ArenaBattlesAlertController : SlidingAlertController<ArenaBattlesAlert>
{
    readonly Label title = null!;
    readonly LoadingList list = null!;
    readonly Node rowTemplate = null!;

    protected override void UpdateView(ArenaBattlesAlert alert) => title.Text = VNGC.Localization.Get(alert.TitleKey);

    protected override void Started()
    {
        base.Started();
        if (Alert != null)
            list.Load(Alert.Load, rowTemplate, (row, battle) => row.Need<ArenaBattleRow>().Show(battle)).Forget();
    }
}

/// <summary>A sword stands for the player's attack, a shield for the rival's.</summary>
public sealed class ArenaBattleRow : Component
{
    readonly PlayerRow rival = null!;
    readonly Node attackMark = null!;
    readonly Node defenceMark = null!;
    readonly Label resultText = null!;

    public void Show(ArenaBattle battle)
    {
        rival.Show(VNGC.Features.Need<PVPArenaFeature>().ProfileOf(battle.Rival), 0, $"{battle.Change:+0;-0;±0}");
        (attackMark.Active, defenceMark.Active) = (battle.IsAttack, !battle.IsAttack);
        // at the top of the ladder a win brings nothing, and at its foot a defeat costs nothing
        resultText.Node.Active = battle.Change != 0;
        resultText.Localize(battle.Change > 0 ? "PVP_ARENA_WON" : "PVP_ARENA_LOST");
    }
}

sealed class ArenaScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Alert<ArenaBattlesAlert, ArenaBattlesAlertController>("ui/arena/Battles");
}
