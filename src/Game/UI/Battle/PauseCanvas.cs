using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Debug;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle;

/// <summary>Lets the player go on with the battle or give it up, and silence it.</summary>
public sealed class PauseCanvas : WindowCanvas
{
    readonly UIButton continueButton = null!;
    readonly ToggledItem sfxSwitch = null!;
    readonly ToggledItem musicSwitch = null!;
    readonly UIButton backButton = null!;
    readonly UIButton debugButton = null!;

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        backButton.Node.Active = !DI.Need<BattleController>().IsDecided;
        backButton.OnClick.Subscribe(_ => AskBack()).AddTo(disp);
        if (VNGC.Features.Settings() is { } settings)
        {
            sfxSwitch.Bind(settings.SfxEnabled, on => settings.SfxEnabled = on);
            musicSwitch.Bind(settings.MusicEnabled, on => settings.MusicEnabled = on);
        }
        debugButton.Node.Active = DebugTools.AreOn;
        debugButton.OnClick.Subscribe(_ => router.GoTo(RoutKeys.Battle.debug)).AddTo(disp);
    }

    void AskBack() =>
        VNGC
            .Features.Alerts()
            .AddAlert(
                new YesNoAlert(
                    AlertType.Destructive,
                    "PAUSE_GIVE_UP_ASK",
                    DI.Need<BattleManager>().IsRehearsal ? "ACTS_REHEARSAL" : "PAUSE_GIVE_UP_DESC",
                    "PAUSE_GIVE_UP",
                    "PAUSE_CONTINUE",
                    Back
                )
            );

    void Back()
    {
        GoBack();
        DI.Need<BattleManager>().GiveUp();
    }
}
