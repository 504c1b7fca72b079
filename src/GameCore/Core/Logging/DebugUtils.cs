/*
 * Sends log lines through LogFormat to the engine's log. The methods that take a source use its
 * type name as the tag and pass the source on as context. Exceptions go through Logger instead,
 * which also records a crash report while a game context exists.
 */
namespace Vendral.GameCore.Core;

/// <summary>The game's log. Its tags are bold, and a line can name the object that it is about.</summary>
public static class DebugUtils
{
    public static void Log(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Info, logTag, context, message);

    public static void Warning(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Warning, logTag, context, message);

    public static void Error(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Error, logTag, context, message);

    public static void LogMsg(object source, object? message) => Log(source.GetType().Name, message, source);

    public static void WarningMsg(object source, object? message) => Warning(source.GetType().Name, message, source);

    public static void ErrorMsg(object source, object? message) => Error(source.GetType().Name, message, source);

    /// <summary>
    /// A context that is neither Node nor Component is dropped, and a null message becomes empty
    /// text.
    /// </summary>
    public static void LogFormat(LogLevel logType, string logTag, object? context, object? message) =>
        Engine.Log.Write(
            new(logType, $"<b>[{logTag}]</b>", $"{message}") { Source = context is Node or Component ? context : null }
        );

    public static void Exception(Exception exception) => Logger.Exception(exception);
}
