namespace Vendral.GameCore.Core;

/// <summary>
/// Writes faults that the game survived into the player's folder, for developers: who met them, and the last things
/// done before.
/// </summary>
public sealed class CrashReporter
{
    const string File = "crashes.log";
    const int MostBreadcrumbs = 20;
    readonly Queue<string> breadcrumbs = new();
    readonly HashSet<string> known = [];

    public static CrashReporter Current => Context.Current.Part<CrashReporter>();

    public string UserId { get; set; } = "";

    public void Breadcrumb(string text)
    {
        breadcrumbs.Enqueue(text);
        if (breadcrumbs.Count > MostBreadcrumbs)
            breadcrumbs.Dequeue();
    }

    /// <summary>A fault that returns, perhaps in every frame, is written once.</summary>
    public void Record(Exception exception)
    {
        if (!known.Add(exception.ToString()))
            return;
        var report = string.Join('\n', [$"{DateTime.UtcNow:u} {UserId}", .. breadcrumbs, exception, "\n"]);
        Files.Try(nameof(CrashReporter), () => Files.Append(File, report));
    }
}
