using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Counts down to a pass's end, then through its last chance, and then says that it is over.</summary>
public sealed class PassTimer : PassView
{
    readonly Countdown countdown = null!;
    readonly Node ended = null!;

    long SecondsLeft => Pass.GetSecondsToEnd() > 0 ? Pass.GetSecondsToEnd() : Pass.GetSecondsToFinalEnd();

    protected override void SetUp() => countdown.Run(() => SecondsLeft);

    protected override void UpdateViews() =>
        (countdown.Node.Active, ended.Active) = (SecondsLeft >= 0, SecondsLeft < 0);
}
