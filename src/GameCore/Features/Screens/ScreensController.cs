using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Screens;

/// <inheritdoc cref="ICoreScreensSystem"/>
public sealed class ScreensController(ScreensFeatureInitOptions roots) : ICoreScreensSystem
{
    public event Block<bool> CorePanelsShowStateChanged
    {
        add => CorePanels.OnShowStateChanged += value;
        remove => CorePanels.OnShowStateChanged -= value;
    }

    public PanelsController CorePanels { get; } = new(roots.CoreRoot);
    public PanelsController ClanPanels { get; } = new(roots.ClansRoot);
    public bool HasOpenedPanels => CorePanels.IsShowed || ClanPanels.IsShowed;

    /// <summary>Pages of players and clans open over all others, the framework's own only when it is free.</summary>
    public bool OpenFragment(Enum kind, FragmentOptions? options = null) =>
        !(kind is CoreFragmentKind && CorePanels.IsShowed)
        && Open(kind, FragmentViews.Find(kind), options, kind is not ClanFragmentKind);

    public bool OpenCustomFragment(string template, FragmentOptions? options = null) =>
        !(CorePanels.IsShowed && options is not { ReturnIfAlreadyShown: false })
        && Open(template, Assets.Exists(template) ? template : null, options, true);

    public T OpenPanel<T>(PanelOptions? options = null)
        where T : CorePanel => CorePanels.Open<T>(options);

    public void CloseCurrentFragment() => CorePanels.CloseCurrentFragment();

    public void CloseCurrentPanel() => CorePanels.DestroyCurrentPanel();

    public void ShowFragments() => CorePanels.ShowRoot(true);

    public void HideFragments() => CorePanels.HideRoot();

    bool Open(object kind, string? template, FragmentOptions? options, bool keepsBusy)
    {
        if (template == null)
            return false;
        CorePanels.ShowRoot(true);
        var panel = CorePanels.Find<FragmentsPanel>() ?? CorePanels.Open<FragmentsPanel>();
        panel.FragmentsSystem!.Show(kind, template, options);
        CorePanels.IsShowed |= keepsBusy;
        return true;
    }
}
