/*
 * Replaces a placeholder with cards for the loaded banners. The setup builds them under its own
 * parent and then destroys its node; without the games feature it only hides itself. Each card
 * takes its mark from its banner and loads its picture separately.
 */
using Vendral.GameCore;
using Vendral.GameCore.Features.VNGames;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Landing;

/// <summary>Holds the place of the games' cards in a list until their banners have come.</summary>
public sealed class GamesCardsSetup : Component
{
    readonly string cardTemplate = "";
    readonly int startIndex;

    /// <summary>Less than 0 for all from the first one on.</summary>
    readonly int count = -1;

    protected override void Started()
    {
        if (VNGC.Features.GetFeature<VNGamesFeature>() is { } games)
            SetupCards(games).Forget();
        else
            Node.Active = false;
    }

    async Task SetupCards(VNGamesFeature games)
    {
        var banners = await games.LoadBanners();
        if (Gone)
            return;
        // Of 5 banners, a start of 1 and a count of 2 give the second and third. A count of -1
        // asks for 5 and gets the 4 that are left.
        foreach (var banner in banners.Skip(startIndex).Take(count < 0 ? banners.Count : count))
        {
            var card = Templates.Build<GameCard>(cardTemplate, Node.Parent);
            card.Node.Index = Node.Index + 1;
            card.SetData(banner, games);
        }
        Node.Destroy();
    }
}

/// <summary>Another game of the makers, marked until the player has looked at it.</summary>
public sealed class GameCard : BaseCard
{
    readonly Image icon = null!;
    readonly Fade loader = null!;
    BannerData? bannerData;

    /// <summary>
    /// A card without a banner yet counts 0 and so has nothing to mark.
    /// </summary>
    protected override int Count => bannerData is { IsOld: false } ? 1 : 0;

    public void SetData(BannerData banner, VNGamesFeature games)
    {
        bannerData = banner;
        CheckForUpdates();
        ShowIcon(games.LoadBanner(banner)).Forget();
    }

    protected override void OnClick()
    {
        if (bannerData == null)
            return;
        // Set before CheckForUpdates, because Count is worked out from it.
        bannerData.IsOld = true;
        CheckForUpdates();
        NativeUtils.OpenApplicationStore(bannerData.Link);
    }

    async Task ShowIcon(Task<Sprite?> loading)
    {
        if (await loading is not { } picture || Gone)
            return;
        (icon.Sprite, icon.Colour) = (picture, Colour.White with { A = 0 });
        // The loader fades only after the picture is fully in, so the card is not empty in
        // between.
        _ = icon.FadeTo(1, FadeExtensions.FadeTime).On(Loop.Real).OnEnd(() => loader.FadeOut());
    }
}
