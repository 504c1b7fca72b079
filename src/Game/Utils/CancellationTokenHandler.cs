namespace Vendral.Game.Utils;

/// <summary>Cancels what was begun so far, again and again. What ends with its component needs none.</summary>
public sealed class CancellationTokenHandler
{
    CancellationTokenSource? source;

    /// <summary>A fresh one after each cancellation.</summary>
    public CancellationToken Token => (source ??= new()).Token;

    public void CancelOperation()
    {
        using var cancelled = source;
        source = null;
        cancelled?.Cancel();
    }
}
