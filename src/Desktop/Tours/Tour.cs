namespace Vendral.Desktop.Tours;

/// <summary>Walks through one part of the program, for pictures of it. Every class of this kind is found by itself.</summary>
abstract class Tour
{
    /// <summary>
    /// Each begins with a fresh visit. A walk that takes no pictures on its way gets one at its end, under its name.
    /// </summary>
    public abstract Dictionary<string, Action<Visit>> Walks { get; }

    public static IEnumerable<KeyValuePair<string, Action<Visit>>> All =>
        typeof(Tour)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Tour)))
            .SelectMany(type => ((Tour)Activator.CreateInstance(type)!).Walks)
            .OrderBy(walk => walk.Key, StringComparer.Ordinal);
}
