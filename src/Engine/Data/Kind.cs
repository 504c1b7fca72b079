namespace Vendral.Engine;

/// <summary>
/// Lets data files name this class, and those derived from it, as "$kind". The name is the class's own without
/// <see cref="Suffix"/>, unless one is given; its whole name does, too. Nothing else can be made from a file.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class KindAttribute(string? name = null) : Attribute
{
    public string? Name => name;

    /// <summary>The ending that the names of a family share and files leave out.</summary>
    public string Suffix { get; init; } = "";

    /// <summary>The member that a bare list in place of the object fills.</summary>
    public string? List { get; init; }
}

/// <summary>A field that an author may leave empty although the code says it holds something.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OptionalAttribute : Attribute;

/// <summary>
/// A member that files may have and that changes nothing. The check refuses it in a file of ours, and authors read why.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NoEffectAttribute(string why = "") : Attribute
{
    public string Text => why.Length > 0 ? $"No effect: {why}." : "No effect.";
}

/// <summary>Learns when its own fields and all that they refer to are filled.</summary>
public interface ILoaded
{
    void Loaded();
}
