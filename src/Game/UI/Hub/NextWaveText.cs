using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Hub;

/// <summary>Tells which wave an attack meets.</summary>
public sealed class NextWaveText : Label
{
    protected override void Started()
    {
        var act = DI.Need<GameState>().ActivitiesState.Storyline.CurrentLocation;
        this.Localize("PVP_ARENA_WAVE", data: [$"{act.SelectedWave + 1}", $"{act.Data.Waves.Count}"]);
    }
}
