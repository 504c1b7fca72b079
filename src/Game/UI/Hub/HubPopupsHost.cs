using Vendral.Game.Meta;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>
/// Tells the <see cref="HubPopups"/> when the main menu is free for the next one. A player whose pointer is on its way to
/// a button comes first: what he opens is not to be covered, nor his click to be lost.
/// </summary>
public sealed class HubPopupsHost : Component
{
    /// <summary>Seconds of quiet after which no more rewards will set out for their counters, nor the player for a page.</summary>
    const float SettleTime = .6f;

    readonly LazyInject<HubPopups> popups = new();
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<TutorialController> tutorial = new();
    readonly LazyInject<Granter> granter = new();
    float quiet;

    bool IsFree =>
        !Input.AnyHeld
        && router.Value is { IsLoadingActive: false, CurrentRout.Value: { } top }
        && top == Node.Above<RoutContainer>()
        && granter.Value.OpenedChests.Count == 0
        && !tutorial.Value.IsActive
        && !VNGC.Features.Alerts().IsHasAnyAlert
        && VNGC.Features.Need<ScreensFeature>().CoreScreensSystem is { HasOpenedPanels: false, HasPanelInSight: false };

    protected override void Enabled() => quiet = 0;

    protected override void Update()
    {
        var isFree = IsFree;
        quiet = isFree && VNGC.Features.DropItemSystem()?.IsFlying != true ? quiet + Loop.Real.Delta : 0;
        if (isFree)
            popups.Value.OpenNext(isSettled: quiet > SettleTime && Input.Stillness > SettleTime);
    }
}
