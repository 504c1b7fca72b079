using System.Text;

namespace Vendral.GameCore.Core;

/// <summary>
/// Waits at the start for the outside services that collect reports. From then on these also tell what the player
/// pressed before a fault.
/// </summary>
public sealed class FirebaseService
{
    const string Available = "Available";

    Task<AsyncResult>? check;
    Node? lastPressed;

    public static FirebaseService Instance => Context.Current.Part<FirebaseService>();

    public bool Initialized { get; private set; }

    /// <summary>Answers "Available" or what stands against it. Reports stay on this computer, so nothing does.</summary>
    public Func<Task<string>> CheckDependencies { get; set; } = () => Task.FromResult(Available);

    /// <summary>All who ask meanwhile share one check; after a failed one the next call checks again.</summary>
    public Task<AsyncResult> Initialize()
    {
        if (!Initialized && check is not { IsCompleted: false })
            check = Check();
        return check!;
    }

    async Task<AsyncResult> Check()
    {
        var status = await CheckDependencies();
        if (status != Available)
        {
            var message = $"Could not resolve all Firebase dependencies: {status}";
            Logger.Log(nameof(FirebaseService), message);
            return new(-1, message);
        }
        Logger.Log(nameof(FirebaseService), "Firebase OK");
        Initialized = true;
        Input.FocusChanged += LeaveBreadcrumb;
        Input.NodePressed += LeaveBreadcrumb;
        return default;
    }

    void LeaveBreadcrumb(Node? pressed)
    {
        if (pressed == null || pressed == lastPressed)
            return;
        lastPressed = pressed;
        var trace = new StringBuilder("Press Stacktrace:");
        for (var node = pressed; node != null; node = node.Parent)
            trace.Append(node.Name).Append('\n');
        CrashReporter.Current.Breadcrumb(trace.ToString());
    }
}
