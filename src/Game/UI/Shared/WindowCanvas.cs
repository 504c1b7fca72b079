using Vendral.Game.Data;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shared;

/// <summary>
/// A screen that is a window over the one before. Its cross, a tap beside it and Escape all come to
/// <see cref="UICanvas.GoBack"/>.
/// </summary>
public abstract class WindowCanvas : UICanvas
{
    protected readonly WindowFrame window = null!;

    public override async Task Init()
    {
        await base.Init();
        Feedback.Play(SfxKeys.panel);
        _ = window.Open();
    }

    public override bool OnBackPress()
    {
        GoBack();
        return true;
    }

    protected override void Created()
    {
        window.CloseRequested += GoBack;
        base.Created();
    }
}
