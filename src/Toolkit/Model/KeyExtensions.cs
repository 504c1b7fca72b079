/*
 * Both helpers work on a key's text: the copy is rebuilt from it in the key's runtime type.
 */
namespace Vendral.Toolkit.Model;

public static class KeyExtensions
{
    public static T Clone<T>(this T key)
        where T : BaseKey => ReflectionUtils.CreateByType<T>(key.GetType(), key.ToString());

    public static bool Contains(this BaseKey key, string value) =>
        key.ToString().Contains(value, StringComparison.Ordinal);
}
