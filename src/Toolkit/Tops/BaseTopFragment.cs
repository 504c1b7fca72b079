using Vendral.Clans.Kit;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Toolkit.Tops;

/// <summary>For a game's own page of tops, which it tells apart by number. It opens on the first.</summary>
public abstract class BaseTopFragment : Fragment
{
    readonly TopIndexSwitchController topSwitchController = null!;
    readonly CircleLoader circleLoader = null!;

    protected bool IsCircleLoaderWork => circleLoader.IsWork;

    protected abstract void SwitchTop(int index, bool force);

    /// <summary>The moment to ask for the next page.</summary>
    protected virtual void OnCircleLoaderShowed() { }

    protected void ShowCircleLoader() => circleLoader.Show();

    protected void HideCircleLoader() => circleLoader.Hide();

    protected override void Started()
    {
        base.Started();
        topSwitchController.Changed += index => SwitchTop(index, force: false);
        circleLoader.OnShow += OnCircleLoaderShowed;
        topSwitchController.Reset(0);
        SwitchTop(0, force: true);
    }
}

public sealed class TopIndexSwitchController : ToggleSwitch<int>
{
    readonly Toggle[] toggleList = [];

    protected override IEnumerable<(int, Toggle)> Toggles => toggleList.Index();
}
