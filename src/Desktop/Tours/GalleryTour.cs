using Vendral.Desktop.Gallery;
using Vendral.Game.UI.Shared;

namespace Vendral.Desktop.Tours;

sealed class GalleryTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new(
            GalleryCanvas.Pages.Select(page =>
                KeyValuePair.Create<string, Action<Visit>>(
                    $"gallery-{page.ToLowerInvariant()}",
                    visit => Open(visit.Stage, page)
                )
            )
        )
        {
            ["gallery-gains"] = visit =>
            {
                var stage = visit.Stage;
                Open(stage, "Currencies");
                foreach (var gift in stage["bar"].Above<GalleryPurse>()!.Node.Below<UIButton>().Take(3).ToList())
                    stage.ClickAt(gift.Node.WorldRect.Centre);
                stage.Run(.6f);
            },
        };

    static void Open(Stage stage, string page)
    {
        Templates.Build("ui/gallery/Gallery");
        stage.Click($"tabs/{page}");
    }
}
