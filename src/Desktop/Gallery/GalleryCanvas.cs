/*
 * Hosts the gallery: a row of tabs, one for each entry of Pages, and beneath it the page built
 * from the template of that name. Created opens the backstage first, so that the pages find the
 * services they ask for, and then fills the tabs with Open as their handler. Reloaded assets lead
 * through Reopen to the same method, while Update keeps the frame fitted to the window.
 */
using Vendral.GameCore;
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
        "Rewards",
        "Track",
        "Asking",
        "Phone",
    ];

    readonly Node frame = null!;
    readonly Node tabs = null!;
    readonly Node tab = null!;
    readonly Node page = null!;

    /// <summary>
    /// Name of the page opened last, kept so that Reopen can build the same one again.
    /// </summary>
    string shown = "";

    protected override void Created()
    {
        Backstage.Open();
        VNGC.Features.GetFeature<BackPressFeature>()?.AddListener(this);
        Fit();
        Tabs.Fill(tabs, tab, Pages, name => name, Open);
        Assets.Reloaded += Reopen;
    }

    public bool OnBackPress()
    {
        Device.Quit();
        return true;
    }

    protected override void Update() => Fit();

    /// <summary>
    /// Without this, a later reload of the assets would still call Reopen on the destroyed canvas.
    /// </summary>
    protected override void Destroyed() => Assets.Reloaded -= Reopen;

    /// <summary>The pages are made for 16:9; a narrower window shows them smaller.</summary>
    void Fit()
    {
        // A 4:3 window of 1200 x 900 gives 4/3 * 9/16 = 0.75, and the frame becomes 1600 x 1200 to
        // fill it after scaling. From 16:9 upwards the scale stays 1.
        frame.Scale = new(Math.Min(1, Node.Size.X / Node.Size.Y * 9 / 16));
        frame.Size = Node.Size / frame.Scale;
    }

    void Reopen() => Open(shown);

    void Open(string name)
    {
        shown = name;
        // The loop runs over a copy, as destroying a child can change the collection it comes
        // from.
        foreach (var child in page.Children.ToArray())
            child.Destroy();
        Templates.Build($"ui/gallery/{name}", page);
    }
}
