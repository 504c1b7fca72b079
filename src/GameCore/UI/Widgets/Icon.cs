using System.Text.Json.Nodes;

namespace Vendral.GameCore.UI.Widgets;

public enum IconType
{
    PredefinedIcon,
    CustomIcon,
}

/// <summary>The picture of a player or a clan. It is kept and sent as JSON text, such as {"t":0,"id":4}.</summary>
public abstract class Icon : IEquatable<Icon>
{
    public const string TypeKey = "t";

    public abstract IconType Type { get; }

    public static Icon CreateDefaultIcon() => new PredefinedIcon();

    /// <summary>What cannot be read is the first picture.</summary>
    public static Icon Build(string? text) => Build(Parse(text));

    public static Icon Build(JsonNode? node) => new PredefinedIcon(node);

    /// <summary>The given icon with the new values where it can take them, else another one.</summary>
    public static Icon UpdateIcon(Icon? current, string? text) => UpdateIcon(current, Parse(text));

    /// <inheritdoc cref="UpdateIcon(Icon?, string?)"/>
    public static Icon UpdateIcon(Icon? current, JsonNode? node) =>
        node == null ? PredefinedIcon.DefaultIcon
        : current?.Update(node) == true ? current
        : Build(node);

    /// <summary>False for an icon of another type, of which nothing is taken.</summary>
    public virtual bool Update(JsonNode? node) => node != null && node.Int(TypeKey) == (int)Type;

    public abstract Icon Clone();

    public JsonObject ToJson()
    {
        var json = new JsonObject { [TypeKey] = (int)Type };
        FillJson(json);
        return json;
    }

    public virtual bool Equals(Icon? other) => other?.Type == Type;

    public sealed override bool Equals(object? obj) => Equals(obj as Icon);

    public override int GetHashCode() => (int)Type;

    protected abstract void FillJson(JsonObject json);

    static JsonObject? Parse(string? text) => Json.TryParse(text, out var json) ? json : null;
}
