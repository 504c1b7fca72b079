using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Collections;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Hub;

/// <summary>Tells which wave an attack meets, and which boss comes with it.</summary>
public sealed class NextWaveText : Label
{
    protected override void Started()
    {
        var act = DI.Need<GameState>().ActivitiesState.Storyline.CurrentLocation;
        string[] wave = [$"{act.SelectedWave + 1}", $"{act.Data.Waves.Count}"];
        var hasBoss = act.Data.Waves[act.SelectedWave].Steps.Exists(step => step.Type == ClassType.Boss);
        var boss = hasBoss ? act.Data.Skins.Find(skin => skin.Type == ClassType.Boss) : null;
        if (HeroCard.Find(boss?.ViewId ?? "")?.Description.TitleKey is { } name)
            this.Localize("PVP_ARENA_BOSS", data: [.. wave, VNGC.Localization.Get(name)]);
        else
            this.Localize("PVP_ARENA_WAVE", data: wave);
    }
}
