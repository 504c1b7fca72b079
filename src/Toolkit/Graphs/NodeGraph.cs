namespace Vendral.Toolkit.Graphs;

/// <summary>Nodes whose ports are connected with each other. This game has none: a start for editors and dialogues.</summary>
public class NodeGraph : ScriptableEntity
{
    readonly List<Node> nodes = [];

    public IReadOnlyList<Node> Nodes => nodes;

    public Node? GetNodeById(string id) => nodes.Find(node => node.Id == id);

    public virtual Node AddNode(Type type) => Adopt(Create<Node>(type));

    /// <summary>The copy has no connections.</summary>
    public virtual Node CopyNode(Node node)
    {
        var copy = Adopt(node.Clone());
        copy.ClearConnections();
        return copy;
    }

    public virtual void RemoveNode(Node node)
    {
        node.ClearConnections();
        node.IsGone |= nodes.Remove(node);
    }

    public virtual void Clear()
    {
        while (nodes.Count > 0)
            RemoveNode(nodes[^1]);
    }

    internal Node Adopt(Node node)
    {
        node.Graph = this;
        nodes.Add(node);
        return node;
    }
}
