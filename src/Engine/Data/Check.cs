namespace Vendral.Engine;

/// <summary>Something wrong in a file that an author wrote. Line 0 means the whole file.</summary>
public sealed record Fault(string File, int Line, string Text)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}: {Text}" : $"{File}: {Text}";
}

/// <summary>A content file that cannot be read, with the place and what was expected there.</summary>
public sealed class ContentException(IReadOnlyList<Fault> faults) : Exception(string.Join('\n', faults))
{
    public ContentException(string file, int line, string text)
        : this([new Fault(file, line, text)]) { }

    public IReadOnlyList<Fault> Faults => faults;
}

/// <summary>
/// Looks over all content and collects what is wrong in it. Each module adds a checker for what it reads, so that an
/// author learns of every fault at once and not when a player meets it.
/// </summary>
public static class Check
{
    /// <summary>Adds a checker; it reports through its argument, and a <see cref="ContentException"/> counts, too.</summary>
    public static void Add(string name, Action<Action<Fault>> checker) =>
        Context.Current.Part<Checkers>().All[name] = checker;

    /// <summary>Content is read only to find what is wrong in it, so what would merely look odd in a game counts, too.</summary>
    public static bool Running => Context.Current.Part<Checkers>().Running;

    /// <summary>
    /// Tells of a fault that the reader has got round with a stand-in: the check lists it, a game logs it once.
    /// </summary>
    public static void Report(Fault fault)
    {
        var checkers = Context.Current.Part<Checkers>();
        if (checkers.Reported.Add(fault) && !checkers.Running)
            Log.Error("Content", fault.ToString());
    }

    /// <summary>What is read, or else the stand-in, with all faults reported.</summary>
    public static T OrStandIn<T>(Func<T> read, Func<T> standIn)
    {
        try
        {
            return read();
        }
        catch (ContentException e)
        {
            foreach (var fault in e.Faults)
                Report(fault);
            return standIn();
        }
    }

    /// <summary>Runs all checkers, or one by its name, and answers the faults by file and line.</summary>
    public static IReadOnlyList<Fault> Run(string? name = null)
    {
        var faults = new HashSet<Fault>();
        var checkers = Context.Current.Part<Checkers>();
        checkers.Running = true;
        foreach (var (key, checker) in checkers.All)
        {
            if (name != null && name != key)
                continue;
            try
            {
                checker(f => faults.Add(f));
            }
            catch (ContentException e)
            {
                faults.UnionWith(e.Faults);
            }
            catch (Exception e)
            {
                faults.Add(new(key, 0, $"the checker itself failed: {e}"));
            }
        }
        checkers.Running = false;
        faults.UnionWith(checkers.Reported);
        return [.. faults.OrderBy(f => f.File, StringComparer.Ordinal).ThenBy(f => f.Line)];
    }

    /// <summary>Faults are told again, since their files may have changed.</summary>
    internal static void Forget() => Context.Current.Part<Checkers>().Reported.Clear();

    sealed class Checkers
    {
        public readonly Dictionary<string, Action<Action<Fault>>> All = [];
        public readonly HashSet<Fault> Reported = [];
        public bool Running;
    }
}
