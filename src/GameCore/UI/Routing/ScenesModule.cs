namespace Vendral.GameCore.UI.Routing;

/// <summary>Loads scenes by key and remembers which are there.</summary>
public sealed class ScenesModule(RouterConfig config) : IDisposable
{
    readonly HashSet<string> loadedScenes = [];

    /// <summary>False where the key has no scene, or it is there already.</summary>
    public bool LoadScene(SceneKey sceneKey, bool additive)
    {
        if (config.GetScene(sceneKey) is not { } data || loadedScenes.Contains(data.Asset))
            return false;
        Scenes.Load(data.Asset, additive);
        loadedScenes.Add(data.Asset);
        return true;
    }

    public void UnloadScene(SceneKey sceneKey)
    {
        if (config.GetScene(sceneKey) is { } data && loadedScenes.Remove(data.Asset))
            Scenes.Unload(data.Asset);
    }

    public void Dispose()
    {
        foreach (var scene in loadedScenes)
            Scenes.Unload(scene);
        loadedScenes.Clear();
    }
}

/// <summary>Carries values from the opener of a screen to the screen, until it closes.</summary>
public sealed class RoutArgsModule
{
    readonly Dictionary<string, (RoutArgKey Key, object? Value)[]> routArgs = [];

    public void AddArgData(RoutKey routKey, (RoutArgKey Key, object? Value)[] args) => routArgs[$"{routKey}"] = args;

    public void RemoveArgData(RoutKey routKey) => routArgs.Remove($"{routKey}");

    public T? GetRoutArgData<T>(RoutArgKey argKey)
    {
        foreach (var args in routArgs.Values)
        foreach (var (key, value) in args)
            if (key == argKey)
                return value is T typed ? typed : default;
        return default;
    }
}
