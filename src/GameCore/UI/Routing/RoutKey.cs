using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>Names a screen.</summary>
public sealed class RoutKey(string key) : BaseKey(key)
{
    public static implicit operator RoutKey(string key) => new(key);

    /// <summary>Files may write a key as the table of pages calls it: "hubBattlePage".</summary>
    public static RoutKey Parse(string text)
    {
        var pages = ScreenTables.Current.Rows<PageRow>();
        var page = pages.FirstOrDefault(page => page.Data.Title == text || page.Data.Id == text);
        if (page == null && Check.Running)
            throw new FormatException($"there is no page \"{text}\"");
        return page?.Data.Id ?? text;
    }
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
