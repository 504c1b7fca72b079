/*
 * Brings the shared widgets to life with sample data: two loading buttons, a shaking button, a
 * country selector, two icon editors and a paginator. Created injects the data and attaches the
 * handlers; the loading buttons both run through Load, one to success and one to failure.
 */
using R3;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Gallery;

/// <summary>The widgets that screens are put together from.</summary>
public sealed class GalleryKit : Component
{
    readonly StateButtonLoaderAnimator succeeds = null!;
    readonly StateButtonLoaderAnimator fails = null!;
    readonly UIButton shaker = null!;
    readonly SearchCountrySelector countries = null!;
    readonly IconEditController faces = null!;
    readonly IconEditController arms = null!;
    readonly ScrollPaginator pages = null!;
    readonly Node page = null!;
    readonly Label number = null!;

    protected override void Created()
    {
        succeeds.Node.Need<Button>().Clicked += () => Load(succeeds, true).Forget();
        fails.Node.Need<Button>().Clicked += () => Load(fails, false).Forget();
        var shake = shaker.Node.Add<ShakeAnimation>();
        shaker.OnClick.Subscribe(_ => shake.AnimateAnticipation());
        countries.Inject(new(), "us", "de", "ru");
        countries.Select("de");
        // Both icon editors take their icons from this one data set, and a missing container is
        // not accepted.
        var pictures = new DataSet("config");
        faces.Inject(pictures.Get<PredefinedIconsContainer>("player_icons").Needed());
        arms.Inject(pictures.Get<PredefinedIconsContainer>("clan_icons").Needed());
        // The page number is written on each copy, 1 to 5, while ShowPage gets an index from 0 and
        // adds 1 to match it.
        for (var i = 1; i <= 5; i++)
            page.Copy(pages.Node.Need<Scroll>().Content).Below<Label>(true).First().Text = $"{i}";
        pages.OnPageSelected += ShowPage;
        // Called by hand so that the label is right before a page has been selected.
        ShowPage(0);
    }

    void ShowPage(int index) => number.Text = $"Page {index + 1}";

    async Task Load(StateButtonLoaderAnimator button, bool success)
    {
        // Only a click that did start the animation may stop it; when the start answers false,
        // nothing more is done.
        if (await button.StartLoadingAnimation())
            await button.StopLoadingAnimation(success, pauseTime: 1);
    }
}
