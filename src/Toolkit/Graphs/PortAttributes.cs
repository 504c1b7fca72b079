namespace Vendral.Toolkit.Graphs;

public enum PortType
{
    Input,
    Output,
}

public enum ConnectionType
{
    Multiple,

    /// <summary>A new connection replaces the others.</summary>
    Override,
}

/// <summary>How the type of an output must stand to that of an input.</summary>
public enum ConstraintType
{
    None,
    Inherited,
    Strict,
    InheritedInverse,
}

/// <summary>With whom a port connects.</summary>
public readonly record struct PortRules(
    PortType Direction,
    ConnectionType ConnectionType = default,
    ConstraintType ConstraintType = default
);

/// <summary>Makes a member of a node a port.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class PortAttribute(PortRules rules) : Attribute
{
    public PortRules Rules => rules;
}

public sealed class InputAttribute(ConnectionType connectionType = default, ConstraintType constraintType = default)
    : PortAttribute(new(PortType.Input, connectionType, constraintType));

public sealed class OutputAttribute(ConnectionType connectionType = default, ConstraintType constraintType = default)
    : PortAttribute(new(PortType.Output, connectionType, constraintType));

/// <summary>Tells tools how many nodes of this class a graph may hold.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DisallowMultipleNodesAttribute(int max = 1) : Attribute
{
    public int Max => max;
}

/// <summary>Tells tools which nodes a graph of this class cannot do without.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RequireNodesAttribute(params Type[] nodeTypes) : Attribute
{
    public bool Requires(Type? nodeType) => nodeType != null && nodeTypes.Contains(nodeType);
}
