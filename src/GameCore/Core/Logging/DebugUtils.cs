namespace Vendral.GameCore.Core;

/// <summary>The game's log. Its tags are bold, and a line can name the object that it is about.</summary>
public static class DebugUtils
{
    /// <summary>Switches the whole log, the framework's lines too, but no crash reports.</summary>
    public static void SetDebugState(bool state) => Engine.Log.On = state;

    public static void Log(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Info, logTag, context, message);

    public static void Warning(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Warning, logTag, context, message);

    public static void Error(string logTag, object? message, object? context = null) =>
        LogFormat(LogLevel.Error, logTag, context, message);

    public static void LogMsg(object source, object? message) => Log(source.GetType().Name, message, source);

    public static void WarningMsg(object source, object? message) => Warning(source.GetType().Name, message, source);

    public static void ErrorMsg(object source, object? message) => Error(source.GetType().Name, message, source);

    public static void LogFormat(LogLevel logType, string logTag, object? context, object? message) =>
        Engine.Log.Write(
            new(logType, $"<b>[{logTag}]</b>", $"{message}") { Source = context is Node or Component ? context : null }
        );

    public static void Exception(string exceptionMessage) => Logger.Exception(exceptionMessage);

    public static void Exception(Exception exception) => Logger.Exception(exception);

    /// <summary>The names from the topmost object of the scene down to this one.</summary>
    public static string GetSceneTrace(Node? source) =>
        source switch
        {
            null => "",
            { Parent.Parent: not null } => $"{GetSceneTrace(source.Parent)}/{source.Name}",
            _ => source.Name,
        };
}

public static class CommonKeys
{
    /// <summary>What servers are told in the field "os".</summary>
    public const string osName = "and";
}
