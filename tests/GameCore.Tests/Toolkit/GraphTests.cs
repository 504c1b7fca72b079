/*
 * Builds small node graphs and checks how ports connect, how values add up along connections, how
 * a group gathers nodes, and how a graph is stored as JSON and rebuilt. Tests place Sum nodes
 * through Add and read a result with GetOutputValue, which reaches Sum.GetValue and, through its
 * inputs, the nodes connected to it. xUnit creates the class anew for each test case, so graph and
 * stage start fresh and node indices follow the order of adding.
 */
using System.Text.Json;
using Vendral.GameCore.Core;
using Vendral.Toolkit.Graphs;
using Vendral.Toolkit.Members;
using Node = Vendral.Toolkit.Graphs.Node;

namespace Vendral.GameCore.Tests;

public sealed class GraphTests : IDisposable
{
    readonly Stage stage = new();
    readonly NodeGraph graph = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The rule sits on the input alone, yet both directions of asking must agree. Inherited lets
    /// an object input take a string output but not the reverse, and InheritedInverse turns that
    /// round. The last value of the tuple shows that a port cannot connect to itself.
    /// </summary>
    [Theory]
    [InlineData(ConstraintType.None, typeof(int), typeof(string), true)]
    [InlineData(ConstraintType.Inherited, typeof(object), typeof(string), true)]
    [InlineData(ConstraintType.Inherited, typeof(string), typeof(object), false)]
    [InlineData(ConstraintType.Strict, typeof(object), typeof(string), false)]
    [InlineData(ConstraintType.InheritedInverse, typeof(object), typeof(string), false)]
    [InlineData(ConstraintType.InheritedInverse, typeof(string), typeof(object), true)]
    public void The_constraint_of_one_end_holds_for_both(ConstraintType constraint, Type takes, Type gives, bool fits)
    {
        var input = Add().AddDynamicPort("a", 0, takes, new(PortType.Input, ConstraintType: constraint));
        var output = Add().AddDynamicPort("b", 0, gives, new(PortType.Output));

        Assert.Equal(
            (fits, fits, false),
            (input.CanConnectTo(output), output.CanConnectTo(input), input.CanConnectTo(input))
        );
    }

    [Fact]
    public void Values_flow_along_what_is_still_connected()
    {
        var (first, second, sum) = (Add(1), Add(2), Add(10));
        sum.One.Connect(first.Result);
        // Term is an Override port, so this connection pushes out the one to the first node, at
        // both ends.
        sum.One.Connect(second.Result);
        Assert.False(first.Result.IsConnected);
        sum.Many.Connect(first.Result);
        sum.Many.Connect(second.Result);
        // Its own 10, 2 through Term and 1 + 2 through Terms make 15.
        Assert.Equal(15, sum.Result.GetOutputValue());

        // The copy comes without connections, so its own 10 is all it yields, while the clone
        // below keeps connections.
        Assert.Equal(10, ((Sum)graph.CopyNode(sum)).Result.GetOutputValue());
        var loose = (Sum)sum.Clone();
        graph.RemoveNode(second);
        // Removing a node that has already gone must do no harm.
        graph.RemoveNode(second);

        // Term lost its source with the second node, so 10 + 1 is left.
        Assert.Equal(11, sum.Result.GetOutputValue());
        Assert.Equal([first.Result], loose.Many.GetConnections());
        Assert.Equal(1, loose.Many.ConnectionCount);
    }

    [Fact]
    public void Dynamic_ports_follow_their_member_and_only_they_can_be_removed()
    {
        var node = Add();
        // The name joins a member and an index with a space. UpdatePorts therefore takes direction
        // and type from Terms, an input with int elements, in place of the string output asked for
        // here.
        var port = node.AddDynamicPort("Terms 1", 1, typeof(string), new(PortType.Output));
        node.UpdatePorts();

        Assert.Equal((typeof(int), true), (port.ValueType, port.IsInput));
        Assert.Same(port, node.GetDynamicPort("Terms", 1));
        // A name already in use returns the existing port, whatever the other arguments say.
        Assert.Same(port, node.AddDynamicPort("Terms 1", 2, typeof(int), default));
        Assert.Throws<ArgumentException>(() => node.RemoveDynamicPort("Terms"));
        node.RemoveDynamicPort("Terms 1");
        Assert.Throws<ArgumentException>(() => node.RemoveDynamicPort("Terms 1"));
    }

    [Theory]
    [InlineData(400, 430, 1)]
    [InlineData(400, 431, 0)]
    [InlineData(-1, 0, 0)]
    public void A_group_gathers_what_lies_inside(float x, float y, int count)
    {
        var group = (NodeGroup)graph.AddNode(typeof(NodeGroup));
        group.Position = new(5, 7);
        // Offsets count from the group's position: 430 down is still inside, 431 is not, and
        // neither is 1 to the left.
        Add().Position = new(5 + x, 7 + y);

        Assert.Equal(count, group.GetNodes().Count());
    }

    [Fact]
    public void Classes_of_nodes_are_found_by_their_base()
    {
        // The list is exact, so a further Node class within reach of the search has to be added
        // here.
        Assert.Equal(
            [nameof(NodeGroup), nameof(Sum)],
            ReflectionUtils.FindChildTypesOf<Node>().Select(t => t.Name).Order()
        );
        Assert.Contains(typeof(Sum), ReflectionUtils.FindChildTypesOf("Node"));
    }

    [Fact]
    public void A_stored_graph_comes_back_whole_and_names_only_nodes()
    {
        var (first, sum) = (Add(1), Add(10));
        graph.AddNode(typeof(NodeGroup)).Position = new(5, 7);
        // Sum has no member Extra, so this port can come back only from the JSON. It carries the 1
        // that makes 11 after loading.
        sum.AddDynamicInput("Extra 0", 0, typeof(Uri)).Connect(first.Result);
        first.Result.GetReroutePoints(0).Add(new(3, 4));
        var stored = graph.ToJson();

        var loaded = GraphStorage.FromJson<NodeGraph>(stored);

        Assert.Equal(stored.ToJsonString(), loaded.ToJson().ToJsonString());
        Assert.Equal(11, ((Sum)loaded.Nodes[1]).Result.GetOutputValue());
        Assert.Equal(new(3, 4), ((Sum)loaded.Nodes[0]).Result.GetReroutePoints(0).Single());
        Assert.Equal(new(5, 7), loaded.Nodes[2].Position);
        // Comes last because it alters the stored JSON itself. A type that is not a node must be
        // refused.
        stored["nodes"]![0]!["type"] = typeof(List<>).FullName;
        Assert.Throws<JsonException>(() => GraphStorage.FromJson<NodeGraph>(stored));
    }

    [Theory]
    [InlineData("\"connectionType\":1", "\"connectionType\":0", 11)]
    [InlineData("\"name\":\"Term\"", "\"name\":\"Former\"", 10)]
    public void Ports_stored_by_an_older_class_keep_what_still_fits(string today, string formerly, int result)
    {
        // Add(10) is evaluated first, so the sum is node 0 and the source of the 1 is node 1.
        Add(10).One.Connect(Add(1).Result);

        // Editing the text imitates JSON written under other port rules or names. A differing rule
        // gives way to the attribute and the connection stays, 10 + 1 = 11. A port name the class
        // lacks loses its connection at both ends, leaving 10 and a count of 0.
        var loaded = GraphStorage.FromJson<NodeGraph>(
            Json.Parse(graph.ToJson().ToJsonString().Replace(today, formerly))
        );

        var (sum, term) = ((Sum)loaded.Nodes[0], (Sum)loaded.Nodes[1]);
        Assert.Equal(["Own", "Term", "Terms"], sum.Ports.Select(port => port.Name).Order());
        Assert.Equal(ConnectionType.Override, sum.One.Rules.ConnectionType);
        Assert.Equal((result, result - 10), (sum.Result.GetOutputValue(), term.Result.ConnectionCount));
    }

    Sum Add(int own = 0)
    {
        var node = (Sum)graph.AddNode(typeof(Sum));
        node.Own = own;
        return node;
    }

    public sealed class Sum : Node
    {
        [Input(ConnectionType.Override)]
        public int Term { get; set; }

        [Input]
        public List<int> Terms { get; } = [];

        [Output]
        public int Own { get; set; }

        public NodePort One => GetInputPort(nameof(Term)).Needed();
        public NodePort Many => GetInputPort(nameof(Terms)).Needed();
        public NodePort Result => GetOutputPort(nameof(Own)).Needed();

        /// <summary>
        /// Gives the same answer for whichever port is asked. It reads what arrives at the inputs,
        /// dynamic ones included, and not the Term and Terms properties; an unconnected input adds
        /// nothing, and a value that is not an int makes Cast throw.
        /// </summary>
        public override object GetValue(NodePort port) =>
            Own + Inputs.SelectMany(p => p.GetInputValues()).Cast<int>().Sum();
    }
}
