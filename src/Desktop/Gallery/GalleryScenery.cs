using Vendral.Game.Scenery;

namespace Vendral.Desktop.Gallery;

/// <summary>The seven stages.</summary>
public sealed class GalleryScenery : Component
{
    static readonly string[] all = ["empire", "freemans", "wilds", "north", "sand", "asia", "underworld"];

    readonly Node view = null!;
    readonly Node places = null!;
    readonly Node place = null!;

    protected override void Created()
    {
        var scenery = view.Add<SceneryView>();
        foreach (var name in all)
        {
            var tab = place.Copy(places);
            tab.Name = name;
            tab.Below<Label>(true).First().Text = name;
            tab.Get<Toggle>()!.Changed += on =>
            {
                if (on)
                    scenery.Location = name;
            };
        }
        places.Children[0].Get<Toggle>()!.Checked = true;
    }
}
