using System.Text.Json.Nodes;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>One of the pictures of a <see cref="PredefinedIconsContainer"/>, as a player or a clan has chosen it.</summary>
public sealed class PredefinedIcon(int id = 0) : Icon
{
    public const string IdKey = "id";

    int id = id;

    public PredefinedIcon(JsonNode? node)
        : this() => Update(node);

    /// <summary>Of whoever has chosen none. A new one each time, since icons are changed in place.</summary>
    public static PredefinedIcon DefaultIcon => new(-1);

    public override IconType Type => IconType.PredefinedIcon;

    /// <summary>A negative one is not taken.</summary>
    public int Id
    {
        get => id;
        set => id = value < 0 ? id : value;
    }

    public override bool Update(JsonNode? node)
    {
        if (!base.Update(node))
            return false;
        id = node.Int(IdKey);
        return true;
    }

    public override PredefinedIcon Clone() => new(id);

    public override bool Equals(Icon? other) => other is PredefinedIcon icon && icon.id == id;

    public override int GetHashCode() => id * 7 + 245 + base.GetHashCode();

    protected override void FillJson(JsonObject json) => json[IdKey] = id;
}

/// <summary>Shows an icon, and nothing for one that is not of the container.</summary>
public sealed class PredefinedIconView : AddressableSpriteView
{
    readonly bool useBigIcon;

    public void SetIcon(Icon? icon, PredefinedIconsContainer? container)
    {
        if (Gone)
            return;
        var pack = icon is PredefinedIcon { Id: var id } ? container?.GetIconByIndexOrDefault(id) : null;
        SetSprite(useBigIcon ? pack?.BigIcon : pack?.SmallIcon);
        On = pack != null;
    }
}
