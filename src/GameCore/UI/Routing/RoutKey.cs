using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>Names a screen.</summary>
public sealed class RoutKey(string key) : BaseKey(key)
{
    public static implicit operator RoutKey(string key) => new(key);
}

public sealed class SceneKey(string key) : BaseKey(key)
{
    public static implicit operator SceneKey(string key) => new(key);
}

public sealed class LoadingScreenKey(string key) : BaseKey(key)
{
    public static implicit operator LoadingScreenKey(string key) => new(key);
}

/// <summary>Names a value that the opener of a screen hands to it.</summary>
public sealed class RoutArgKey(string key) : BaseKey(key)
{
    public static implicit operator RoutArgKey(string key) => new(key);
}
