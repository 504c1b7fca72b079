using Vendral.Clans.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Battles;

/// <summary>Says what goes on in the clan battle, and for how long.</summary>
public sealed class BattleClock : Component
{
    readonly Label stateText = null!;
    readonly Countdown countdown = null!;

    /// <summary>Seen when little is left of what ends for good.</summary>
    readonly Node hurryMark = null!;
    float hurryTime;
    long end;
    bool isDeadline;

    double SecondsLeft => end - BattleEvent.Now;

    public void Show(BattleEvent battle)
    {
        (var key, end) = battle.State switch
        {
            CardState.InBattle => ("CLANS_BATTLE_ENDS", battle.Battle.Needed().EndDate),
            CardState.EndBattle => ("CLANS_BATTLE_TAKE_WITHIN", battle.NextBattleTime),
            CardState.EndingBattle => ("CLANS_BATTLE_COUNTING", 0),
            CardState.CountDown => ("CLANS_BATTLE_NEXT", battle.NextBattleTime),
            _ => ("CLANS_BATTLE_STARTING", 0),
        };
        hurryTime = ClanCore.Current.Params.Events.Battle.GetAdditionalFloat("hurry_time", DateUtils.SecondsInHour);
        isDeadline = battle.State is CardState.InBattle or CardState.EndBattle;
        stateText.Localize(key);
        countdown.Node.Active = end > 0;
        countdown.Run(() => SecondsLeft);
    }

    protected override void Update() => hurryMark.Active = isDeadline && SecondsLeft <= hurryTime;
}
