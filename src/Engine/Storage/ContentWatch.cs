namespace Vendral.Engine;

/// <summary>
/// For those who write content: when a file changes, all that is built from then on is read anew, and F5 begins the
/// game again without closing its window.
/// </summary>
public sealed class ContentWatch : Component
{
    /// <summary>Editors save in several steps.</summary>
    const long QuietMilliseconds = 200;

    /// <summary>When a file changed last, or 0. The watcher sets it from a thread of its own.</summary>
    long changed;

    protected override void Created()
    {
        foreach (var folder in Context.Current.Setup.ContentFolders)
        {
            var watcher = Own(new FileSystemWatcher(folder) { IncludeSubdirectories = true });
            watcher.Changed += Note;
            watcher.Created += Note;
            watcher.Deleted += Note;
            watcher.Renamed += Note;
            watcher.EnableRaisingEvents = true;
        }
    }

    protected override void Update()
    {
        if (Input.Pressed(Key.F5))
            Device.Restart();
        var at = Interlocked.Read(ref changed);
        if (at == 0 || Environment.TickCount64 - at < QuietMilliseconds)
            return;
        Interlocked.CompareExchange(ref changed, 0, at);
        Assets.Reload();
    }

    void Note(object sender, FileSystemEventArgs e) => Interlocked.Exchange(ref changed, Environment.TickCount64);
}
