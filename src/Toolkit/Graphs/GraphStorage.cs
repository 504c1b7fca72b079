/*
 * Turns a graph into JSON and back through private records that name other nodes by id instead of
 * holding them. FromJson works in stages that depend on each other: it makes and adopts the nodes,
 * gives them their stored ports, fits these to the classes with UpdatePorts, and last drops
 * connections that lead nowhere. Both ends of a connection are stored, and each is restored on its
 * own.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.Toolkit.Members;

namespace Vendral.Toolkit.Graphs;

/// <summary>A graph as JSON: its nodes with their public values, their ports, and connections by node and port name.</summary>
public static class GraphStorage
{
    /// <summary>
    /// The two Respect options make a missing or null entry of a record a JsonException at once.
    /// The naming policy does not touch dictionary keys, so those of Values keep the exact member
    /// names by which Restore looks them up.
    /// </summary>
    static readonly JsonSerializerOptions options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        IncludeFields = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    public static JsonNode ToJson(this NodeGraph graph) =>
        JsonSerializer
            .SerializeToNode(new StoredGraph(graph.Id, graph.Title, [.. graph.Nodes.Select(Store)]), options)
            .Needed();

    /// <summary>Its nodes get the ports that their classes declare today.</summary>
    /// <exception cref="JsonException">It is no graph, or names a class that is no node.</exception>
    public static T FromJson<T>(JsonNode json)
        where T : NodeGraph, new()
    {
        var stored = json.Deserialize<StoredGraph>(options).Needed();
        var graph = new T();
        graph.SetId(stored.Id);
        graph.SetTitle(stored.Title);
        // ToList makes the nodes once; a lazy query would create and adopt new ones at each pass.
        // They must all be in the graph before a port is restored, because a connection finds its
        // other node by id.
        var nodes = stored.Nodes.Select(node => graph.Adopt(Restore(node))).ToList();
        foreach (var (node, record) in nodes.Zip(stored.Nodes))
            node.RestorePorts(record.Ports.Select(port => Restore(port, node, graph)));
        // Waits until the nodes have their stored ports: a port whose rules have changed reads its
        // connections here, and would lose one whose other port is not there yet.
        nodes.ForEach(node => node.UpdatePorts());
        foreach (var port in nodes.SelectMany(node => node.Ports))
            port.VerifyConnections();
        return graph;
    }

    static StoredNode Store(Node node) =>
        new(
            node.GetType().FullName.Needed(),
            node.Id,
            node.Title,
            ValuesOf(node)
                .ToDictionary(
                    v => v.Name,
                    v => JsonSerializer.SerializeToNode(ReflectionUtils.GetValue(node, v.Name), options)
                ),
            [.. node.Ports.Select(Store)]
        );

    /// <summary>
    /// GetConnections drops dead connections first, so i fits the list that GetReroutePoints reads:
    /// of A, a dead one and C, C is at 1 in both.
    /// </summary>
    static StoredPort Store(NodePort port) =>
        new(
            port.Name,
            port.TypeName,
            port.Rules,
            port.IsDynamic,
            port.Index,
            [
                .. port.GetConnections()
                    .Select((other, i) => new StoredConnection(other.Node.Id, other.Name, port.GetReroutePoints(i))),
            ]
        );

    static Node Restore(StoredNode stored)
    {
        var type = ReflectionUtils.FindChildTypesOf<Node>().FirstOrDefault(type => type.FullName == stored.Type);
        var node = ReflectionUtils.CreateByType<Node>(
            type ?? throw new JsonException($"\"{stored.Type}\" is no node.")
        );
        node.SetId(stored.Id);
        node.SetTitle(stored.Title);
        // A member absent from the JSON keeps the value of the new node, and a stored name that is
        // no settable member is ignored.
        foreach (var member in ValuesOf(node))
            if (stored.Values.TryGetValue(member.Name, out var value))
                ReflectionUtils.SetValue(
                    node,
                    member.Name,
                    value.Deserialize(ReflectionUtils.GetMemberType(member).Needed(), options)
                );
        return node;
    }

    static NodePort Restore(StoredPort stored, Node node, NodeGraph graph)
    {
        var type = stored.TypeName.Length > 0 ? ReflectionUtils.FindType(stored.TypeName) : null;
        // TypeName is set after the constructor, which leaves it empty when the type was not
        // found; so the stored name survives the next save.
        var port = new NodePort(node, stored.Name, type, stored.Rules)
        {
            IsDynamic = stored.Dynamic,
            Index = stored.Index,
            TypeName = stored.TypeName,
        };
        foreach (var connection in stored.Connections)
            if (graph.GetNodeById(connection.Node) is { } other)
                port.RestoreConnection(other, connection.Name, connection.ReroutePoints);
        return port;
    }

    /// <summary>What anybody may set.</summary>
    static IEnumerable<MemberInfo> ValuesOf(Node node) =>
        node.GetType()
            .GetMembers(BindingFlags.Public | BindingFlags.Instance)
            .Where(member => member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod.IsPublic: true });

    sealed record StoredGraph(string Id, string Title, StoredNode[] Nodes);

    sealed record StoredNode(
        string Type,
        string Id,
        string Title,
        Dictionary<string, JsonNode?> Values,
        StoredPort[] Ports
    );

    sealed record StoredPort(
        string Name,
        string TypeName,
        PortRules Rules,
        bool Dynamic,
        int Index,
        StoredConnection[] Connections
    );

    sealed record StoredConnection(string Node, string Name, List<Vector2> ReroutePoints);
}
