using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Game.UI.Shared;

/// <summary>How screens answer a tap.</summary>
public static class Feedback
{
    const float ShakeAngle = 5;
    const float ShakeTime = .35f;
    const int Swings = 3;

    /// <summary>Silent where a widget stands alone, without the game round it.</summary>
    public static void Play(SfxKey sound)
    {
        if (DInjector.HasRootWithTag("core"))
            DI.Get<ISfxManager>("core")?.Play(sound);
    }

    /// <summary>Draws the eye to what has just changed.</summary>
    public static void Bounce(Node changed)
    {
        changed.Scale = new(1.3f);
        changed.Grow(1, ShakeTime).Ease(Ease.OutBack).On(Loop.Real);
    }

    /// <summary>Says no: what was tapped shakes its head, and a toast tells why.</summary>
    public static void Refuse(Node tapped, string? why = null)
    {
        Play(SfxKeys.refused);
        Tween
            .To(
                tapped,
                () => 0,
                t => tapped.Angle = ShakeAngle * (1 - t) * MathF.Sin(t * Swings * MathF.Tau),
                1,
                ShakeTime
            )
            .Ease(Ease.Linear)
            .On(Loop.Real);
        if (why != null)
            VNGC.Features.Notifications()?.ShowNotification(NotificationType.Warning, why);
    }
}
