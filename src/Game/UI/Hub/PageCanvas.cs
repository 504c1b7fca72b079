using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>A whole page of the main menu under its top bar. The router closes it, never the page itself.</summary>
public abstract class PageCanvas : UICanvas
{
    protected readonly TopContainer topContainer = null!;

    public override async Task Init()
    {
        await base.Init();
        var currencies = UiConfig.Current.CurrenciesConfig;
        topContainer.Init(router, disp, DI.Need<MetaCurrencyManager>(), currencies);
    }

    public override void GoBack() { }

    protected static void PlaySfx(SfxKey sfxKey) => Feedback.Play(sfxKey);
}
