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
        var before = Scenes.Current;
        Scenes.Load(data.Asset, additive);
        if (!data.IsMain)
            Scenes.Current = before;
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
