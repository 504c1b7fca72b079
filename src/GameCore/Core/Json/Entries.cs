namespace Vendral.GameCore.Core;

/// <summary>For lists that somebody else has written: an author, a server, another version of the game.</summary>
public static class Entries
{
    /// <summary>What is made of an entry; null for one that cannot be read, which is told and costs only itself.</summary>
    /// <param name="entry">What it is, in words.</param>
    /// <param name="report">Null for the log.</param>
    public static T? Read<T>(string entry, Func<T?> read, Action<string>? report = null)
        where T : class
    {
        try
        {
            return read();
        }
        catch (Exception e)
        {
            (report ?? Log)($"{entry} cannot be read: {e.Message}");
            return null;
        }

        static void Log(string why) => Logger.Error(nameof(Entries), why);
    }
}
