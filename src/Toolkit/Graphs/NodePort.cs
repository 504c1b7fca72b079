using System.Text.RegularExpressions;

namespace Vendral.Toolkit.Graphs;

/// <summary>Where values enter or leave a node. Both ends of a connection know of it.</summary>
public sealed partial class NodePort(Node node, string name, Type? valueType, PortRules rules)
{
    readonly List<PortConnection> connections = [];

    public Node Node => node;
    public string Name => name;

    /// <summary>Null for a stored port whose <see cref="TypeName"/> is not that of a registered type.</summary>
    public Type? ValueType
    {
        get;
        internal set => (field, TypeName) = (value, value?.AssemblyQualifiedName ?? TypeName);
    } = valueType;
    public string TypeName { get; internal set; } = valueType?.AssemblyQualifiedName ?? "";
    public PortRules Rules { get; internal set; } = rules;
    public bool IsInput => Rules.Direction == PortType.Input;
    public bool IsOutput => !IsInput;

    /// <summary>Added while the program runs, as one of a row; no member declares it.</summary>
    public bool IsDynamic { get; internal init; }
    public bool IsStatic => !IsDynamic;

    /// <summary>Its place in that row.</summary>
    public int Index { get; internal init; }

    /// <summary>The name of that row: the first word of its own.</summary>
    public string DynamicName => IsDynamic ? FirstWord().Match(name).Value : name;

    public bool ParentIs(string parent) => name.Contains(parent, StringComparison.Ordinal);

    public int ConnectionCount => connections.Count;
    public bool IsConnected => connections.Count > 0;
    public NodePort? Connection => GetConnections().FirstOrDefault();

    /// <summary>The ports at the other ends. Connections that lead nowhere are dropped.</summary>
    public List<NodePort> GetConnections()
    {
        VerifyConnections();
        return [.. connections.Select(c => c.Port).OfType<NodePort>()];
    }

    /// <summary>Null for one that leads nowhere, which is dropped.</summary>
    public NodePort? GetConnection(int index)
    {
        var port = connections[index].Port;
        if (port == null)
            connections.RemoveAt(index);
        return port;
    }

    public void VerifyConnections() => connections.RemoveAll(c => c.Port == null);

    public int GetConnectionIndex(NodePort port) => connections.FindIndex(c => c.Port == port);

    public bool IsConnectedTo(NodePort port) => GetConnectionIndex(port) >= 0;

    public List<Vector2> GetReroutePoints(int index) => connections[index].ReroutePoints;

    public bool CanConnectTo(NodePort other)
    {
        var (input, output) = IsInput ? (this, other) : (other, this);
        return IsInput != other.IsInput && Fits(input.Rules.ConstraintType) && Fits(output.Rules.ConstraintType);

        bool Fits(ConstraintType constraint) =>
            constraint switch
            {
                ConstraintType.Inherited => output.ValueType?.IsAssignableTo(input.ValueType) == true,
                ConstraintType.Strict => input.ValueType == output.ValueType,
                ConstraintType.InheritedInverse => input.ValueType?.IsAssignableTo(output.ValueType) == true,
                _ => true,
            };
    }

    /// <summary>The types are the caller's to check, with <see cref="CanConnectTo"/>.</summary>
    public void Connect(NodePort? other)
    {
        if (other == null || IsInput == other.IsInput || IsConnectedTo(other))
            return;
        if (other.Rules.ConnectionType == ConnectionType.Override)
            other.ClearConnections();
        if (Rules.ConnectionType == ConnectionType.Override)
            ClearConnections();
        connections.Add(new(other.Node, other.Name, []));
        if (!other.IsConnectedTo(this))
            other.connections.Add(new(node, name, []));
        node.OnCreateConnection(this, other);
        other.Node.OnCreateConnection(this, other);
    }

    public void Disconnect(NodePort? other)
    {
        connections.RemoveAll(c => c.Port == other);
        other?.connections.RemoveAll(c => c.Port == this);
        node.OnRemoveConnection(this);
        other?.Node.OnRemoveConnection(other);
    }

    public void ClearConnections()
    {
        while (IsConnected)
            Disconnect(connections[0].Port);
    }

    /// <summary>Connects the target to all that this is connected to.</summary>
    public void AddConnections(NodePort target) => GetConnections().ForEach(target.Connect);

    public void MoveConnections(NodePort target)
    {
        AddConnections(target);
        ClearConnections();
    }

    public void SwapConnections(NodePort target)
    {
        var (own, others) = (GetConnections(), target.GetConnections());
        ClearConnections();
        target.ClearConnections();
        own.ForEach(target.Connect);
        others.ForEach(Connect);
    }

    /// <summary>Leads the connections of a copy to the copies of the nodes that they led to.</summary>
    public void Redirect(IList<Node> oldNodes, IList<Node> newNodes)
    {
        for (var i = 0; i < connections.Count; i++)
            if (oldNodes.IndexOf(connections[i].Node) is >= 0 and var place)
                connections[i] = connections[i] with { Node = newNodes[place] };
    }

    public object? GetOutputValue() => IsOutput ? node.GetValue(this) : null;

    public object? GetInputValue() => Connection?.GetOutputValue();

    public object?[] GetInputValues() => [.. GetConnections().Select(port => port.GetOutputValue())];

    /// <summary>This end of a stored connection alone, and no node is told.</summary>
    internal void RestoreConnection(Node other, string portName, List<Vector2> reroutePoints) =>
        connections.Add(new(other, portName, reroutePoints));

    /// <summary>The other ends know nothing of the copy.</summary>
    internal NodePort CopyFor(Node owner)
    {
        var copy = new NodePort(owner, name, ValueType, Rules)
        {
            IsDynamic = IsDynamic,
            Index = Index,
            TypeName = TypeName,
        };
        copy.connections.AddRange(connections.Select(c => c with { ReroutePoints = [.. c.ReroutePoints] }));
        return copy;
    }

    [GeneratedRegex(@"^(\w+)")]
    private static partial Regex FirstWord();

    sealed record PortConnection(Node Node, string Name, List<Vector2> ReroutePoints)
    {
        public NodePort? Port => Node.IsGone ? null : Node.GetPort(Name);
    }
}
