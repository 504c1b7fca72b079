namespace Vendral.GameCore.Core;

/// <summary>The framework's log.</summary>
public static class Logger
{
    public const string ExceptionTag = "Exception";

    public static void Log(string logTag, object? message) => Engine.Log.Info(logTag, $"{message}");

    public static void Warning(string logTag, object? message) => Engine.Log.Warn(logTag, $"{message}");

    public static void Error(string logTag, object? message) => Engine.Log.Error(logTag, $"{message}");

    public static void Exception(string exceptionMessage) => Exception(new Exception(exceptionMessage));

    /// <summary>Keeps a crash report too, even while the log is switched off.</summary>
    public static void Exception(Exception exception)
    {
        // workers that parse files belong to no game
        if (Context.Exists)
            CrashReporter.Current.Record(exception);
        Engine.Log.Error(ExceptionTag, exception);
    }
}
