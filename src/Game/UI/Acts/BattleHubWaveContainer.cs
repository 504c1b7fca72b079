using Vendral.Game.State;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Acts;

/// <summary>How far the player has come in an act, and what its chosen wave is to him.</summary>
public sealed class BattleHubWaveContainer : Component
{
    readonly Panel slider = null!;
    readonly Label recordValue = null!;

    /// <summary>The furthest wave of each act when it was last shown.</summary>
    readonly Dictionary<LocationInfo, int> seen = [];

    public void Show(StorylineState storyline, int locationIndex)
    {
        var act = storyline.Locations[locationIndex];
        var record = act.CurrentWave;
        if (storyline.IsToCome(locationIndex))
        {
            slider.Share = 0;
            recordValue.Localize("ACTS_TO_COME", data: $"{locationIndex}");
            return;
        }
        var isRehearsal = storyline.IsRehearsal(locationIndex);
        var isWon = locationIndex <= storyline.LastPassedLocation;
        slider.Share =
            // under a part of that sentence the bar would look like a marker
            isRehearsal ? 0
            : isWon ? 1
            : (float)record / act.Data.Waves.Count;
        recordValue.Localize(
            isRehearsal ? "ACTS_REHEARSAL"
                : isWon ? "ACTS_COMPLETE"
                : record == 0 ? "ACTS_NOT_COMPLETE"
                : record > seen.GetValueOrDefault(act, record) ? "ACTS_NEW_RECORD"
                : "ACTS_RECORD",
            data: $"{record}"
        );
        seen[act] = record;
    }
}
