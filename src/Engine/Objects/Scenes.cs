namespace Vendral.Engine;

/// <summary>The roots of all objects. A single load removes every scene but the persistent one.</summary>
public static class Scenes
{
    static SceneState State => Context.Current.Part<SceneState>();

    /// <summary>Where new objects without a parent go: the scene that was loaded last, unless another is chosen.</summary>
    public static Node Current
    {
        get => State.Chosen is { Gone: false } chosen ? chosen : State.Loaded[^1];
        set => State.Chosen = value;
    }

    /// <summary>Outlives every load.</summary>
    public static Node Persistent => State.Persistent;

    /// <summary>Never active: prototypes that are only copied lie here.</summary>
    public static Node Limbo => State.Limbo;

    /// <summary>All scenes in the order of drawing, the persistent one last.</summary>
    public static IEnumerable<Node> All => State.Loaded.Append(State.Persistent);

    /// <summary>The same without the persistent one.</summary>
    internal static ListView<Node> Loaded => new(State.Loaded);

    /// <summary>Opens a scene, filled from its template where it has one.</summary>
    public static Node Load(string key, bool additive = false)
    {
        var state = State;
        if (!additive)
        {
            foreach (var old in state.Loaded)
                old.Destroy();
            state.Loaded.Clear();
        }
        var scene = Node.Root(key);
        state.Loaded.Add(scene);
        state.Chosen = null;
        if (Assets.Find(key, ".xml") != null)
            Templates.Build(key, scene);
        return scene;
    }

    public static void Unload(string key)
    {
        var state = State;
        if (state.Loaded.Find(s => s.Name == key) is not { } scene)
            return;
        scene.Destroy();
        state.Loaded.Remove(scene);
        if (state.Loaded.Count == 0)
            state.Loaded.Add(Node.Root("empty"));
    }

    sealed class SceneState
    {
        public readonly List<Node> Loaded = [Node.Root("root")];
        public readonly Node Persistent = Node.Root("persistent");
        public readonly Node Limbo = Node.Detached("limbo");
        public Node? Chosen;
    }
}
