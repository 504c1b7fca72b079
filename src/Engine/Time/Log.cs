namespace Vendral.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public sealed record LogLine(LogLevel Level, string Tag, string Text, Exception? Exception = null)
{
    public override string ToString() => Exception == null ? $"{Tag}: {Text}" : $"{Tag}: {Text}\n{Exception}";
}

/// <summary>What the program tells its developers. Keys, tokens and save contents never belong here.</summary>
public static class Log
{
    /// <summary>Sees every line of the game on this thread, in place of the error stream.</summary>
    public static event Action<LogLine> Written
    {
        add => Context.Current.Part<Lines>().Written += value;
        remove => Context.Current.Part<Lines>().Written -= value;
    }

    public static void Info(string tag, string text) => Write(new(LogLevel.Info, tag, text));

    public static void Warn(string tag, string text) => Write(new(LogLevel.Warning, tag, text));

    public static void Error(string tag, string text) => Write(new(LogLevel.Error, tag, text));

    public static void Error(string tag, Exception exception) =>
        Write(new(LogLevel.Error, tag, exception.Message, exception));

    static void Write(LogLine line)
    {
        var written = Context.Exists ? Context.Current.Part<Lines>().Written : null;
        if (written != null)
            written(line);
        else if (line.Level > LogLevel.Info)
            Console.Error.WriteLine(line);
    }

    sealed class Lines
    {
        public Action<LogLine>? Written;
    }
}
