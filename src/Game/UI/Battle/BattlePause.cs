using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>The battle stands still for as long as the screen that has this is open, however that is left.</summary>
public sealed class BattlePause : Component
{
    /// <summary>Who holds it, for the log.</summary>
    readonly string by = "";
    IDisposable? pause;

    protected override void Enabled() =>
        pause = DI.Get<BattleManager>("core") is { IsBattle: true } battle ? battle.HoldPause(by) : null;

    protected override void Disabled() => pause?.Dispose();
}
