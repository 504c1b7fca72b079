using System.Reflection;

namespace Vendral.GameCore.Core;

/// <summary>Makes objects of classes that only the running program knows.</summary>
public static class ReflectionUtils
{
    /// <summary>Uses the constructor that takes the arguments; fails where the class is no <typeparamref name="T"/>.</summary>
    public static T CreateByType<T>(Type type, params object?[] args)
    {
        if (!type.IsAssignableTo(typeof(T)))
            throw new InvalidCastException($"{type.Name} is no {typeof(T).Name}.");
        const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DoNotWrapExceptions;
        return (T)Activator.CreateInstance(type, Any, null, args, null)!;
    }
}
