using R3;
using Vendral.Game.Meta;
using Vendral.Game.Seasonal;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.BattlePass.Views;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

/// <summary>Leads to the present pass, and tells how far its stage is and how many rewards wait in all passes.</summary>
public sealed class BattlePassButtonController : Component, IHubEntry, ICountable
{
    readonly AddressableSpriteView icon = null!;
    readonly Label title = null!;
    readonly Label points = null!;
    readonly Panel activeProgressSlider = null!;
    readonly Counter counter = null!;
    readonly LazyInject<LiveEvents> events = new();
    IBattlePassInstance? instance;
    AddressableSprite? emblem;

    public bool IsPresent => instance != null;

    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        counter.Init(this, null, disp);
        VNGC.Features.Need<ChronometerFeature>().Ticked.Subscribe(UpdateData).AddTo(disp);
        UpdateData();
    }

    public int GetCount() => events.Value.Passes.WaitingRewards;

    public void UpdateData()
    {
        events.Value.Passes.Advance();
        instance = events.Value.Passes.Present ?? instance;
        if (instance == null)
            return;
        // the same one, loaded anew at each tick, would blink
        if (emblem != instance.Emblem)
            icon.SetSprite(emblem = instance.Emblem);
        title.Localize(instance.EventNameKey);
        activeProgressSlider.Share = instance.StageShare;
        points.Text =
            !instance.IsBattlePassStarted ? VNGC.Localization.Get("BATTLE_PASS_ENDED")
            : instance.IsComplete && (instance.Purchased || instance.GetSecondsToEnd() > 0)
                ? VNGC.Localization.Get("BATTLE_PASS_COMPLETE")
            : !instance.TakesPoints ? VNGC.Localization.Get("BATTLE_PASS_MAIN_TITLE_END_TIME")
            : $"{instance.Points}/{instance.CurrentCompletionPoints}";
        counter.Updated();
        counter.SetVisible(counter.Count.Value > 0);
    }

    public void ShowActualBattlePass()
    {
        UpdateData();
        if (instance != null)
            Screens.OpenFragment(
                CoreFragmentKind.BattlePass,
                new BattlePassFragmentOptions { BattlePassInstance = instance }
            );
    }

    protected override void Created() => Node.Need<Button>().Clicked += ShowActualBattlePass;
}
