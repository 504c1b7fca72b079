using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>The regular pass. After its end it takes no points, but it can still be bought and its rewards taken.</summary>
public sealed class BattlePassInstance(BattlePassDataConfig config, Func<long> playTime, AlertsFeature alerts)
    : BaseBattlePassInstance<BattlePassInstanceState>(config, playTime, alerts)
{
    public override bool IsBattlePassStarted => GetSecondsToEnd() > 0 && !IsFinished;

    public override void TriggerBattlePass()
    {
        if (IsBattlePassStarted)
            return;
        Begin(Config.TimeToEnd, Config.TimeToEnd);
        // completes the stages that cost nothing
        AddPoints(0);
    }

    /// <summary>One that ended before the store delivered it runs on for as long as it had when it was paid for.</summary>
    protected override void OnPurchased(long secondsLeft)
    {
        if (GetSecondsToEnd() <= 0 && secondsLeft > 0)
            State.EstimatedEndTimestamp = Now + secondsLeft;
    }
}
