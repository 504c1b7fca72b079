using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BackPress;

namespace Vendral.Desktop.Gallery;

/// <summary>The developer's page, a tab for each group of things.</summary>
public sealed class GalleryCanvas : Component, IBackPressListener
{
    /// <summary>The pages by the name of their template.</summary>
    public static readonly string[] Pages =
    [
        "Controls",
        "Texts",
        "Lists",
        "Pictures",
        "Scenery",
        "Figures",
        "Motion",
        "Currencies",
        "Endless",
        "Kit",
        "States",
        "Fitting",
        "Windows",
    ];

    readonly Node tabs = null!;
    readonly Node tab = null!;
    readonly Node page = null!;

    protected override void Created()
    {
        Backstage.Open();
        VNGC.Features!.GetFeature<BackPressFeature>()?.AddListener(this);
        foreach (var name in Pages)
        {
            var button = tab.Copy(tabs);
            button.Name = name;
            button.Below<Label>(true).First().Text = name;
            button.Get<Toggle>()!.Changed += on =>
            {
                if (on)
                    Open(name);
            };
        }
        tabs.Children[0].Get<Toggle>()!.Checked = true;
    }

    public bool OnBackPress()
    {
        Device.Quit();
        return true;
    }

    void Open(string name)
    {
        foreach (var child in page.Children.ToArray())
            child.Destroy();
        Templates.Build($"ui/gallery/{name}", page);
    }
}

/// <summary>A list whose shelves are lists themselves, moved by the same finger.</summary>
public sealed class GalleryLists : Component
{
    readonly Scroll list = null!;
    readonly Node row = null!;
    readonly Node shelf = null!;
    readonly Node tile = null!;

    protected override void Created()
    {
        for (var i = 1; i <= 24; i++)
        {
            if (i % 6 == 0)
            {
                var content = shelf.Copy(list.Content).Get<Scroll>()!.Content;
                for (var j = 1; j <= 12; j++)
                    Text(tile.Copy(content), $"{i}.{j}");
            }
            else
            {
                Text(row.Copy(list.Content), $"Row {i}");
            }
        }
    }

    static void Text(Node node, string text) => node.Below<Label>(true).First().Text = text;
}

/// <summary>All icons in the size of a price and of a button, and figures as cards show them.</summary>
public sealed class GalleryPictures : Component
{
    readonly Node icons = null!;
    readonly Node large = null!;
    readonly Node figures = null!;
    readonly Image picture = null!;

    protected override void Created()
    {
        var names = Assets.Load<Atlas>("art/icons")!;
        foreach (var name in names.Names)
            Show(icons, names[name]!, 16);
        foreach (var name in names.Names.Take(17))
            Show(large, names[name]!, 32);
        foreach (var look in Assets.List(Look.Folder.TrimEnd('/'), ".json").Where(l => !l.Key.Contains("/_")))
            Show(figures, Sprite.Parse(look.Key), 56);
    }

    void Show(Node parent, Sprite sprite, float size)
    {
        var image = picture.Node.Copy(parent).Get<Image>()!;
        image.Sprite = sprite;
        image.Node.Size = new(size);
    }
}
