using R3;
using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using Vendral.GameCore;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The way from the main menu to the clans.</summary>
public sealed class ClansEntry : Component, IHubEntry
{
    readonly HubButton clansButton = null!;

    public bool IsPresent { get; private set; }

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var core = VNGC.Features.Clans()?.Core;
        IsPresent = core != null;
        clansButton.Init(disp);
        clansButton.OnClick.Subscribe(_ => core?.Show()).AddTo(disp);
    }
}
