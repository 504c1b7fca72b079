using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Vendral.Engine;

public static class Lookup
{
    /// <summary>Ends a look-up that must succeed: where it found nothing, it fails with the name of what it sought.</summary>
    public static T Needed<T>([NotNull] this T? found, [CallerArgumentExpression(nameof(found))] string source = "")
        where T : class => found ?? throw Missing<T>(source);

    /// <inheritdoc cref="Needed{T}(T, string)"/>
    public static T Needed<T>([NotNull] this T? found, [CallerArgumentExpression(nameof(found))] string source = "")
        where T : struct => found ?? throw Missing<T>(source);

    static InvalidOperationException Missing<T>(string source) => new($"There is no {typeof(T).Name}: {source}");
}
