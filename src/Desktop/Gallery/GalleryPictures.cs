/*
 * Lays out a copy of one template image for every icon, effect and figure. The atlases go name by
 * name through the first Show, which leaves the copying to the second; figures are parsed from
 * their keys and go there directly.
 */
namespace Vendral.Desktop.Gallery;

/// <summary>All icons, all effects, and figures as cards show them.</summary>
public sealed class GalleryPictures : Component
{
    readonly Node icons = null!;
    readonly Node effects = null!;
    readonly Node figures = null!;
    readonly Image picture = null!;

    protected override void Created()
    {
        Show(icons, "art/icons");
        Show(effects, "art/effects");
        // Assets whose name or folder begins with an underscore are passed over.
        foreach (var look in Assets.List(Look.Folder.TrimEnd('/'), ".json").Where(l => !l.Key.Contains("/_")))
            Show(figures, Sprite.Parse(look.Key));
    }

    void Show(Node parent, string set)
    {
        var atlas = Assets.Load<Atlas>(set).Needed();
        foreach (var name in atlas.Names)
            Show(parent, atlas[name].Needed());
    }

    void Show(Node parent, Sprite sprite) => picture.Node.Copy(parent).Need<Image>().Sprite = sprite;
}
