using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>The way to wait for a popup: where it cannot be shown, the wait fails instead of lasting for ever.</summary>
public static class Questions
{
    /// <param name="make">Builds the popup, whose handlers call what is passed with the player's answer.</param>
    /// <param name="isForeground">Over the popup that is up, which may be the one that waits for the answer.</param>
    public static Task<T> Ask<T>(this AlertsFeature alerts, Func<Block<T>, Alert> make, bool isForeground = false)
    {
        var answer = new TaskCompletionSource<T>();
        var alert = make(value => answer.TrySetResult(value));
        alert.NotShown += reason => answer.TrySetException(reason);
        if (isForeground)
            alerts.AddForegroundAlert(alert);
        else
            alerts.AddAlert(alert);
        return answer.Task;
    }

    /// <summary>For a popup with one way on.</summary>
    public static Task Ask(this AlertsFeature alerts, Func<Block, Alert> make) =>
        alerts.Ask<bool>(answer => make(() => answer(true)));
}
