using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>A screen beside which the battle goes on and the hand stays in reach. One is open at a time.</summary>
public abstract class BattleOverlay : UICanvas
{
    /// <summary>It is on top, so what the player does is meant for it.</summary>
    protected bool IsCurrent => router.CurrentRout.Value == this;

    /// <summary>Escape has closed it, and the battle goes on.</summary>
    public Action? Escaped { get; set; }

    public override bool OnBackPress()
    {
        GoBack();
        Escaped?.Invoke();
        return true;
    }

    /// <summary>Never closes a screen that has opened over it meanwhile.</summary>
    public override void GoBack()
    {
        if (IsCurrent)
            base.GoBack();
    }
}

static class BattleOverlays
{
    public static void CloseOverlay(this IRouter router) => (router.CurrentRout.Value as BattleOverlay)?.GoBack();

    /// <summary>Opens a screen over the battle's own, in place of the overlay if there is one.</summary>
    public static void OpenOverBattle(this IRouter router, RoutKey key, params (RoutArgKey, object?)[] args)
    {
        router.CloseOverlay();
        if (router.CurrentRout.Value is BattleCanvas)
            router.GoTo(key, routArgs: args);
    }
}
