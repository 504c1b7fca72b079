namespace Vendral.GameCore.UI.Scaling;

/// <summary>
/// Where widgets find pictures by name and the scale of the interface: under "core" the framework's, under "game" the
/// game's. A newer entry replaces the one under its key.
/// </summary>
public sealed class UICache
{
    public const string Core = "core";
    public const string Game = "game";

    readonly Dictionary<string, IAtlas> atlasByKey = [];
    readonly Dictionary<string, IScaleSelector> selectorByKey = [];

    static UICache Instance => Context.Current.Part<UICache>();

    public static void RegisterAtlas(string key, IAtlas atlas) => Instance.atlasByKey[key] = atlas;

    public static void UnregisterAtlas(string key) => Instance.atlasByKey.Remove(key);

    public static IAtlas? TakeAtlas(string key) => Instance.atlasByKey.GetValueOrDefault(key);

    public static void RegisterSelector(string key, IScaleSelector selector) => Instance.selectorByKey[key] = selector;

    public static void UnregisterSelector(string key) => Instance.selectorByKey.Remove(key);

    public static IScaleSelector? TakeSelector(string key) => Instance.selectorByKey.GetValueOrDefault(key);
}
