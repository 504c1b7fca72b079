/*
 * Keeps values by argument name, shared by all screens, and remembers which names each screen was
 * opened with, so that its closing can drop them.
 */
namespace Vendral.GameCore.UI.Routing;

/// <summary>Carries values from the opener of a screen to the screen, until it closes. A key holds its latest value.</summary>
public sealed class RoutArgsModule
{
    readonly Dictionary<string, object?> routArgsDict = [];
    readonly Dictionary<string, string[]> routArgKeysDict = [];

    public void AddArgData(RoutKey routKey, (RoutArgKey Key, object? Value)[] args)
    {
        // Drops the names of the last opening first, so a value that is not passed this time does
        // not linger.
        RemoveArgData(routKey);
        foreach (var (key, value) in args)
            routArgsDict[$"{key}"] = value;
        routArgKeysDict[$"{routKey}"] = Array.ConvertAll(args, arg => $"{arg.Key}");
    }

    public void RemoveArgData(RoutKey routKey)
    {
        if (routArgKeysDict.Remove($"{routKey}", out var keys))
            foreach (var key in keys)
                routArgsDict.Remove(key);
    }

    /// <summary>
    /// A name never passed and one passed as null look the same here: both give the default.
    /// </summary>
    public T? GetRoutArgData<T>(RoutArgKey argKey) =>
        routArgsDict.GetValueOrDefault($"{argKey}") switch
        {
            null => default,
            T value => value,
            var other => throw new InvalidCastException(
                $"The route argument {argKey} is a {other.GetType().Name}, but is read as a {typeof(T).Name}."
            ),
        };
}
