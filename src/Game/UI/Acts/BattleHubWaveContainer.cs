using Vendral.Game.State;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Acts;

/// <summary>How far the player has come in an act.</summary>
public sealed class BattleHubWaveContainer : Component
{
    readonly Panel slider = null!;
    readonly Label recordValue = null!;

    /// <summary>The furthest wave of each act when it was last shown.</summary>
    readonly Dictionary<LocationInfo, int> seen = [];

    public void Show(LocationInfo act, bool isPassed)
    {
        var record = act.CurrentWave;
        slider.Share = (record + 1f) / act.Data.Waves.Count;
        recordValue.Localize(
            isPassed ? "ACTS_COMPLETE"
                : act.SelectedWave < record ? "ACTS_WON_BEFORE"
                : record == 0 ? "ACTS_NOT_COMPLETE"
                : record > seen.GetValueOrDefault(act, record) ? "ACTS_NEW_RECORD"
                : "ACTS_RECORD",
            data: $"{record + 1}"
        );
        seen[act] = record;
    }
}
