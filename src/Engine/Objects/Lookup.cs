namespace Vendral.Engine;

public static class Lookup
{
    /// <summary>Ends a look-up that must succeed: where it found nothing, it fails with the name of what it sought.</summary>
    public static T Needed<T>(this T? found)
        where T : class => found ?? throw new InvalidOperationException($"There is no {typeof(T).Name}.");
}
