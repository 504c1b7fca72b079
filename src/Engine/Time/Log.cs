namespace Vendral.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public sealed record LogLine(LogLevel Level, string Tag, string Text, Exception? Exception = null)
{
    /// <summary>The object that the line is about.</summary>
    public object? Source { get; init; }

    public override string ToString() =>
        $"{Tag}: {Text}{(Source == null ? "" : $" ({Source})")}{(Exception == null ? "" : $"\n{Exception}")}";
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

    /// <summary>Off: nothing is written or seen.</summary>
    public static bool On
    {
        get => Context.Current.Part<Lines>().On;
        set => Context.Current.Part<Lines>().On = value;
    }

    /// <summary>Lines below this level stay out of the error stream.</summary>
    public static LogLevel Printed
    {
        set => Context.Current.Part<Lines>().Printed = value;
    }

    public static void Info(string tag, string text) => Write(new(LogLevel.Info, tag, text));

    public static void Warn(string tag, string text) => Write(new(LogLevel.Warning, tag, text));

    public static void Error(string tag, string text) => Write(new(LogLevel.Error, tag, text));

    public static void Error(string tag, Exception exception) =>
        Write(new(LogLevel.Error, tag, exception.Message, exception));

    public static void Write(LogLine line)
    {
        var lines = Context.Exists ? Context.Current.Part<Lines>() : null;
        if (lines is { On: false })
            return;
        if (lines?.Written != null)
            lines.Written(line);
        else if (line.Level >= (lines?.Printed ?? LogLevel.Warning))
            Print($"[{line.Level}] {Bold(line.ToString())}");
    }

    static void Print(string text)
    {
        try
        {
            Console.Error.WriteLine(text);
        }
        catch (IOException)
        {
            // the terminal was closed, and the game still has to save
        }
    }

    static string Bold(string text)
    {
        var (on, off) = Console.IsErrorRedirected ? ("", "") : ("\e[1m", "\e[22m");
        return text.Replace("<b>", on).Replace("</b>", off);
    }

    sealed class Lines
    {
        public bool On = true;
        public LogLevel Printed = LogLevel.Warning;
        public Action<LogLine>? Written;
    }
}
