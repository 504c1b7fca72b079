namespace Vendral.GameCore.Core;

/// <summary>
/// Writes faults that the game survived into the player's folder, for developers: who met them, and the last things
/// done before.
/// </summary>
public sealed class CrashReporter
{
    const int MostBreadcrumbs = 20;
    readonly Queue<string> breadcrumbs = new();

    public static CrashReporter Current => Context.Current.Part<CrashReporter>();

    public string UserId { get; set; } = "";

    /// <summary>Sees every report.</summary>
    public event Action<Exception>? Recorded;

    public void Breadcrumb(string text)
    {
        breadcrumbs.Enqueue(text);
        if (breadcrumbs.Count > MostBreadcrumbs)
            breadcrumbs.Dequeue();
    }

    public void Record(Exception exception)
    {
        Recorded?.Invoke(exception);
        if (Context.Current.Setup.User is not { } folder)
            return;
        var report = string.Join('\n', [$"{DateTime.UtcNow:u} {UserId}", .. breadcrumbs, exception, "\n"]);
        try
        {
            Directory.CreateDirectory(folder);
            File.AppendAllText(Path.Combine(folder, "crashes.log"), report);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(CrashReporter), e.Message);
        }
    }
}
