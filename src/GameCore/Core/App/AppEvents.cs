namespace Vendral.GameCore.Core;

/// <summary>Who hears of a pause, a return or the end before whom.</summary>
public enum AppEventPriority
{
    Chronometer = -10,
    Save = -9,
    Game = 0,
    LocalNotification = 1,
    CoreDefaults = 2,
    Ads = 3,
    Analytics = 4,
    Backend = 5,
}

public interface IAppEventPriority
{
    /// <summary>The lower, the earlier.</summary>
    int Priority { get; }
}

public interface IAppPauseListener : IAppEventPriority
{
    void OnAppPaused();
}

public interface IAppResumeListener : IAppEventPriority
{
    void OnAppResumed();
}

public interface IAppQuitListener : IAppEventPriority
{
    void OnAppQuit();
}

/// <summary>Tells services that the program pauses, returns or ends. Adding one twice changes nothing.</summary>
public interface IAppEvents
{
    bool AddAppResumeListener(IAppResumeListener? listener);
    bool RemoveAppResumeListener(IAppResumeListener listener);
    bool AddAppPauseListener(IAppPauseListener? listener);
    bool RemoveAppPauseListener(IAppPauseListener listener);
    bool AddAppQuitListener(IAppQuitListener? listener);
    bool RemoveAppQuitListener(IAppQuitListener listener);
}

public sealed class AppEvents : IAppEvents
{
    readonly List<IAppPauseListener> pauseListeners = [];
    readonly List<IAppResumeListener> resumeListeners = [];
    readonly List<IAppQuitListener> quitListeners = [];

    public AppEvents()
    {
        Loop.Paused += () => Tell(pauseListeners, l => l.OnAppPaused());
        Loop.Resumed += () => Tell(resumeListeners, l => l.OnAppResumed());
        Loop.Quitting += () => Tell(quitListeners, l => l.OnAppQuit());
    }

    public bool AddAppPauseListener(IAppPauseListener? listener) => Add(pauseListeners, listener);

    public bool RemoveAppPauseListener(IAppPauseListener listener) => pauseListeners.Remove(listener);

    public bool AddAppResumeListener(IAppResumeListener? listener) => Add(resumeListeners, listener);

    public bool RemoveAppResumeListener(IAppResumeListener listener) => resumeListeners.Remove(listener);

    public bool AddAppQuitListener(IAppQuitListener? listener) => Add(quitListeners, listener);

    public bool RemoveAppQuitListener(IAppQuitListener listener) => quitListeners.Remove(listener);

    static bool Add<T>(List<T> listeners, T? listener)
        where T : class, IAppEventPriority
    {
        if (listener == null || listeners.Contains(listener))
            return false;
        var later = listeners.FindIndex(l => l.Priority > listener.Priority);
        listeners.Insert(later < 0 ? listeners.Count : later, listener);
        return true;
    }

    /// <summary>One that fails keeps nobody else from saving.</summary>
    static void Tell<T>(List<T> listeners, Action<T> tell)
    {
        foreach (var listener in listeners.ToArray())
        {
            try
            {
                tell(listener);
            }
            catch (Exception e)
            {
                Logger.Exception(e);
            }
        }
    }
}
