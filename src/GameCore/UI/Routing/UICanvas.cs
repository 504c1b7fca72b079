using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>The base of the game's screens: one that can close itself.</summary>
public abstract class UICanvas : RoutContainer
{
    bool isBack;

    protected IRouter router { get; private set; } = null!;

    /// <summary>A screen that replaces this calls it first.</summary>
    public override async Task Init()
    {
        await base.Init();
        isBack = false;
        router = DI.Need<IRouter>();
    }

    /// <summary>Closes the screen, once however often it is asked.</summary>
    public virtual void GoBack()
    {
        if (!isBack)
            Leave().Forget();
    }

    async Task Leave()
    {
        isBack = true;
        // the router closes what is on top, which may be another screen that has just opened over this one
        if (!await router.GoBackAsync() || !IsDeactive)
            isBack = false;
    }
}
