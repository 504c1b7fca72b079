/*
 * Keeps the ports of a graph's node in one dictionary by name. Static ports come from the
 * templates that NodeCache finds for the class, dynamic ones are added by callers, and UpdatePorts
 * brings both in line with the members. A port leaves through Remove, which also frees the other
 * ends of its connections, or is replaced in bulk by RestorePorts when a graph is loaded.
 * NodeGroup is a node that finds its content by position alone and keeps no list of it.
 */
using Vendral.Toolkit.Collections;

namespace Vendral.Toolkit.Graphs;

/// <summary>A step of a <see cref="NodeGraph"/>. Its members with <see cref="PortAttribute"/> are its ports.</summary>
[Kind]
public abstract class Node : ScriptableEntity
{
    SerializableDictionary<string, NodePort> ports = [];

    /// <summary>
    /// Runs before the constructor bodies of derived classes, yet GetType already gives the final
    /// class, so its declared ports exist when those bodies run.
    /// </summary>
    protected Node() => UpdatePorts();

    public Vector2 Position { get; set; }
    public NodeGraph? Graph { get; internal set; }
    public IEnumerable<NodePort> Ports => ports.Values;
    public IEnumerable<NodePort> Inputs => Ports.Where(port => port.IsInput);
    public IEnumerable<NodePort> Outputs => Ports.Where(port => port.IsOutput);
    public IEnumerable<NodePort> DynamicPorts => Ports.Where(port => port.IsDynamic);
    public IEnumerable<NodePort> DynamicInputs => Inputs.Where(port => port.IsDynamic);
    public IEnumerable<NodePort> DynamicOutputs => Outputs.Where(port => port.IsDynamic);

    /// <summary>It was taken out of its graph.</summary>
    internal bool IsGone { get; set; }

    /// <summary>What one of its outputs gives.</summary>
    public virtual object? GetValue(NodePort port) => null;

    /// <summary>
    /// Connect calls it on both nodes with the same arguments: from is the port on which Connect
    /// was called, be it input or output.
    /// </summary>
    public virtual void OnCreateConnection(NodePort from, NodePort to) { }

    public virtual void OnRemoveConnection(NodePort port) { }

    public NodePort? GetPort(string name) => ports.GetValueOrDefault(name);

    public NodePort? GetInputPort(string name) => GetPort(name) is { IsInput: true } port ? port : null;

    public NodePort? GetOutputPort(string name) => GetPort(name) is { IsOutput: true } port ? port : null;

    /// <summary>
    /// A port named "choices 2" with Index 2 answers to ("choices", 2), since DynamicName is the
    /// first word of its name.
    /// </summary>
    public NodePort? GetDynamicPort(string name, int index) =>
        DynamicPorts.FirstOrDefault(port => port.DynamicName == name && port.Index == index);

    public NodePort? GetDynamicInputPort(string name, int index) =>
        GetDynamicPort(name, index) is { IsInput: true } port ? port : null;

    public NodePort? GetDynamicOutputPort(string name, int index) =>
        GetDynamicPort(name, index) is { IsOutput: true } port ? port : null;

    public bool HasPort(string name) => ports.ContainsKey(name);

    public bool HasDynamicPort(string name, int index) => GetDynamicPort(name, index) != null;

    public NodePort AddDynamicInput(
        string name,
        int index,
        Type type,
        ConnectionType connectionType = default,
        ConstraintType constraintType = default
    ) => AddDynamicPort(name, index, type, new(PortType.Input, connectionType, constraintType));

    public NodePort AddDynamicOutput(
        string name,
        int index,
        Type type,
        ConnectionType connectionType = default,
        ConstraintType constraintType = default
    ) => AddDynamicPort(name, index, type, new(PortType.Output, connectionType, constraintType));

    /// <summary>Where the name is taken, that port is the answer.</summary>
    public NodePort AddDynamicPort(string name, int index, Type type, PortRules rules)
    {
        // A port that has the name already, static or dynamic, stays as it is; the type, rules and
        // index asked for are discarded.
        if (!ports.TryAdd(name, new(this, name, type, rules) { IsDynamic = true, Index = index }))
            Logger.Warning(nameof(Node), $"Порт '{name}' уже существует в {Title}");
        return ports[name];
    }

    public void RemoveDynamicPort(string name) =>
        RemoveDynamicPort(GetPort(name) ?? throw new ArgumentException($"Порт {name} не существует"));

    public void RemoveDynamicPort(NodePort port) =>
        Remove(port.IsDynamic ? port : throw new ArgumentException("Нельзя удалить статический порт"));

    public void ClearDynamicPorts() => DynamicPorts.ToList().ForEach(Remove);

    public void ClearConnections() => Ports.ToList().ForEach(port => port.ClearConnections());

    /// <summary>
    /// Makes the ports what the members declare now. One whose rules have changed keeps the connections that still fit; a
    /// row of dynamic ones follows the member of its name.
    /// </summary>
    public void UpdatePorts()
    {
        var templates = NodeCache.TemplatesOf(GetType());
        foreach (var port in Ports.Where(port => port.IsStatic && !templates.Exists(t => t.Name == port.Name)).ToList())
            Remove(port);
        foreach (var template in templates)
            UpdatePort(template);
        // If the member "choices" is a List of string, the dynamic port "choices 0" gets that
        // member's rules and the value type string.
        foreach (var port in DynamicPorts)
            if (templates.Find(template => template.Name == port.DynamicName) is { } row)
                (port.Rules, port.ValueType) = (row.Rules, ElementOf(row.ValueType));
    }

    /// <summary>Keeps the title, and has ports of its own.</summary>
    public override Node Clone()
    {
        var copy = (Node)base.Clone();
        copy.RemoveCloneSuffix();
        // A copy of a removed node would otherwise count as gone too, and connections to it would
        // resolve to null.
        copy.IsGone = false;
        copy.ports = [];
        foreach (var port in Ports)
            copy.ports[port.Name] = port.CopyFor(copy);
        return copy;
    }

    /// <summary>In place of those that it has, until <see cref="UpdatePorts"/>.</summary>
    internal void RestorePorts(IEnumerable<NodePort> stored) =>
        ports.CopyFrom(stored.Select(port => KeyValuePair.Create(port.Name, port)));

    void UpdatePort(PortTemplate template)
    {
        var old = GetPort(template.Name);
        if (old is { IsStatic: true } && old.Rules == template.Rules)
        {
            old.ValueType = template.ValueType;
            return;
        }
        // Has to be read before Remove, which clears the connections. A dynamic port that holds
        // the member's name gives way without handing any on.
        var former = old is { IsStatic: true } ? old.GetConnections() : [];
        if (old != null)
            Remove(old);
        // The port must be in the dictionary before Connect, since connections find their ports by
        // node and name. Under new Override rules each Connect clears the one before, so of two
        // partners that fit the last stays; after a change of direction none fits.
        var port = ports[template.Name] = new(this, template.Name, template.ValueType, template.Rules);
        foreach (var other in former.Where(port.CanConnectTo))
            port.Connect(other);
    }

    void Remove(NodePort port)
    {
        // Comes first because the other end finds this port through the dictionary: once the name
        // is gone, Disconnect no longer recognises the entry there.
        port.ClearConnections();
        ports.Remove(port.Name);
    }

    /// <summary>
    /// Both List of int and int[] give int; a type without elements, such as string, gives itself,
    /// and null stays null.
    /// </summary>
    static Type? ElementOf(Type? type) =>
        type is { IsGenericType: true } && type.GetGenericTypeDefinition() == typeof(List<>)
            ? type.GenericTypeArguments[0]
            : type?.GetElementType() ?? type;
}

/// <summary>A frame that gathers the nodes inside it.</summary>
public sealed class NodeGroup : Node
{
    const int TitleHeight = 30;

    public int Width { get; set; } = 400;
    public int Height { get; set; } = 400;
    public Colour BgColor { get; set; } = new(1, 1, 1, .1f);
    public Colour TitleColor { get; set; } = new(1, 1, 1);

    public IEnumerable<Node> GetNodes() => Graph?.Nodes.Where(CheckNodePosition) ?? [];

    /// <summary>
    /// Only the node's Position counts, not its size, and the borders belong to the group: at the
    /// default 400 by 400 an offset of (400, 430) is inside, (401, 0) is not.
    /// </summary>
    public bool CheckNodePosition(Node node) =>
        node != this
        && node.Position - Position is { X: >= 0, Y: >= 0 } inside
        && inside.X <= Width
        && inside.Y <= Height + TitleHeight;
}
