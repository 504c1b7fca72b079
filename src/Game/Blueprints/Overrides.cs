using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Vendral.GameCore.Core;

namespace Vendral.Game.Blueprints;

/// <summary>Another value for one field of a component: its id is the component's, its title the field's name.</summary>
[Kind(Suffix = "OverrideData")]
public abstract class OverrideData : ScriptableEntity
{
    public abstract object? BoxedValue { get; }

    /// <summary>A copy that still speaks of the same field.</summary>
    public override ScriptableEntity Clone()
    {
        var copy = (OverrideData)base.Clone();
        copy.SetId(Id);
        copy.SetTitle(Title);
        return copy;
    }
}

public abstract class OverrideData<T> : OverrideData
{
    [Optional]
    public T Value { get; init; } = default!;

    public override object? BoxedValue => Value;
}

/// <summary>
/// Values that blueprints set in place of those in their components. Of several blueprints inside each other the
/// outermost has the last word.
/// </summary>
public sealed class OverridesContainer
{
    readonly Dictionary<(string Component, string Field), OverrideData> dict = new(new KeyComparer());

    public OverridesContainer(IEnumerable<OverrideData> overrides)
    {
        foreach (var data in overrides)
            dict.Add((data.Id, data.Title), data);
    }

    public bool TryGetData(string componentId, string fieldName, [NotNullWhen(true)] out OverrideData? data) =>
        dict.TryGetValue((componentId, fieldName), out data);

    public void SetOverrides(OverridesContainer? otherOverrides)
    {
        foreach (var (key, data) in otherOverrides?.dict ?? [])
            dict[key] = data;
    }

    public T GetValue<T>(string componentId, string fieldName, T defaultValue) =>
        dict.Count > 0 && TryGetData(componentId, fieldName, out var data) ? (T)data.BoxedValue! : defaultValue;

    /// <summary>Authors write a field's first letter small, code large.</summary>
    sealed class KeyComparer : IEqualityComparer<(string Component, string Field)>
    {
        public bool Equals((string Component, string Field) a, (string Component, string Field) b) =>
            a.Component == b.Component && a.Field.Equals(b.Field, StringComparison.OrdinalIgnoreCase);

        public int GetHashCode((string Component, string Field) key) =>
            HashCode.Combine(key.Component, key.Field.Length);
    }
}

public static class OverridesExtensions
{
    /// <summary>
    /// The value that holds for a field of a component. Authors know it by the name of the property that is handed in,
    /// unless another one is given.
    /// </summary>
    public static T GetValue<T>(
        this OverridesContainer? overrides,
        Component component,
        T defaultValue,
        [CallerArgumentExpression(nameof(defaultValue))] string fieldName = ""
    ) => overrides == null ? defaultValue : overrides.GetValue(component.Id, fieldName, defaultValue);
}
