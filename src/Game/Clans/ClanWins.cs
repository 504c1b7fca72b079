using Vendral.Clans.Core;
using Vendral.Clans.Perks;
using Vendral.Game.State;
using Vendral.GameCore;

namespace Vendral.Game.Clans;

/// <summary>
/// Counts the player's wins for his clan. Its battles go by wins and not by the score, which stands still at both ends
/// of the leagues.
/// </summary>
public sealed class ClanWins(GameState state)
{
    /// <summary>The server counts from the first report that it gets, so one must come before the win.</summary>
    public void BattleStarted() => Report();

    public void BattleEnded(bool won)
    {
        if (won)
        {
            state.PlayerState.Spheres++;
            VNGC.Features.Clans()?.Core.State.PerksStorage?.SpheresGain(1);
        }
        Report();
    }

    static void Report() => VNGC.Features.Clans()?.Core.UpdateScore(UpdateImportance.Force).Forget();
}
