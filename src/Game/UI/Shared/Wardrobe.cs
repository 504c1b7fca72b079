using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shared;

/// <summary>Keeps the figures that a screen shows, with all that is baked of them, until the screen closes.</summary>
public sealed class Wardrobe : Component
{
    readonly Dictionary<string, Look?> looks = [];

    /// <summary>The figure of a key, for an object on a screen. Off the router's screens the object keeps it to its own end.</summary>
    public static Look? Take(Node wearer, string key)
    {
        var screen = wearer.Above<RoutContainer>()?.Node ?? wearer;
        var looks = (screen.Get<Wardrobe>() ?? screen.Add<Wardrobe>()).looks;
        if (!looks.TryGetValue(key, out var look))
            looks[key] = look = Assets.Load<Look>(key);
        return look;
    }

    /// <summary>Has a figure baked before it is seen, so that it does not come late.</summary>
    /// <param name="scale">Interface units for one of its drawing.</param>
    public static void Prepare(Look? look, string? skin, float scale)
    {
        if (Device.HasWindow)
            look?.Prepare(skin, scale * Canvas.Scale, false, Book.Interface).Forget();
    }

    protected override void Disabled()
    {
        if (Node.Get<RoutContainer>() != null)
            ReleaseAll();
    }

    protected override void Destroyed() => ReleaseAll();

    void ReleaseAll()
    {
        foreach (var key in looks.Keys)
            Assets.Release(key);
        looks.Clear();
    }
}
