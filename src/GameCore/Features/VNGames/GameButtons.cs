using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.VNGames;

/// <summary>One of the makers' other games, which leads to its page in the store. Tiles and list entries differ by their templates.</summary>
public sealed class GameButton : Component
{
    readonly Button button = null!;
    readonly Image icon = null!;
    readonly Fade iconGroup = null!;
    readonly Label title = null!;
    readonly Fade loader = null!;
    readonly Node placeholderImage = null!;
    readonly Node placeholderTextContainer = null!;

    /// <summary>What a store adds to a name; several are parted by "|".</summary>
    readonly string titleSubstringsToRemove = "";

    /// <summary>An entry of a list keeps the name as it is written.</summary>
    readonly bool caps = true;
    BannerData? bannerData;

    public async Task SetData(BannerData banner, VNGamesFeature games)
    {
        (bannerData, title.Text) = (banner, BeautifyName(banner.Name));
        (button.Interactable, placeholderTextContainer.Active) = (true, false);
        var sprite = await games.LoadBanner(banner);
        if (Gone || bannerData != banner)
            return;
        banner.IsOld = true;
        (icon.Sprite, placeholderImage.Active) = (sprite, sprite == null);
        _ = iconGroup.FadeIn();
        _ = loader.FadeOut();
    }

    /// <summary>There is no game for this place, in this language or at this moment.</summary>
    public void SetAsPlaceholder()
    {
        (bannerData, title.Text, icon.Sprite) = (null, "", null);
        (button.Interactable, placeholderImage.Active, placeholderTextContainer.Active) = (false, true, true);
        loader.FadeOut();
    }

    protected override void Created()
    {
        title.Caps = caps;
        button.Clicked += () => NativeUtils.OpenApplicationStore(bannerData?.Link);
    }

    string BeautifyName(string name)
    {
        foreach (var part in titleSubstringsToRemove.Split('|', StringSplitOptions.RemoveEmptyEntries))
            name = name.Replace(part, "");
        return name.Trim();
    }
}

/// <summary>Fills a list with the other games; a few empty places stand there until they are known. Without the feature it is gone.</summary>
public sealed class GameButtonSpawnController : Component
{
    readonly Node spawnRoot = null!;
    readonly Node buttonPrefab = null!;
    readonly int startIndex;

    /// <summary>Below 0 for all.</summary>
    readonly int count = -1;
    readonly int placeholdersCount = 3;
    readonly List<GameButton> buttons = [];

    protected override void Created()
    {
        Node.Active = VNGC.Features.GetFeature<VNGamesFeature>() != null;
        if (!Node.Active)
            return;
        for (var i = 0; i < placeholdersCount; i++)
            Spawn();
        SpawnButtons();
        LocalizationFeature.OnLocalizeEvent += SpawnButtons;
    }

    protected override void Destroyed() => LocalizationFeature.OnLocalizeEvent -= SpawnButtons;

    void SpawnButtons() => Fill(VNGC.Features.Need<VNGamesFeature>()).Forget();

    async Task Fill(VNGamesFeature games)
    {
        var banners = await games.LoadBanners();
        if (Gone)
            return;
        var shown = banners.Skip(startIndex).Take(count < 0 ? banners.Count : count).ToList();
        while (buttons.Count < shown.Count)
            Spawn();
        foreach (var (button, banner) in buttons.Zip(shown))
            button.SetData(banner, games).Forget();
        foreach (var spare in buttons.Skip(shown.Count))
            spare.SetAsPlaceholder();
    }

    void Spawn() => buttons.Add(buttonPrefab.Copy(spawnRoot).Need<GameButton>());
}

/// <summary>Makes its object larger where it gets a wide place.</summary>
public sealed class GamesContentScaler : Component
{
    readonly List<ScaleByWidth> scales = [];

    /// <summary>A window may change its shape at any time.</summary>
    protected override void LateUpdate() =>
        Node.Scale = new(
            scales.Where(step => step.TargetWidth < Node.Size.X).Select(step => step.Scale).Append(1).Max()
        );
}

public sealed class ScaleByWidth
{
    /// <summary>What is wider gets the scale.</summary>
    public float TargetWidth { get; init; }
    public float Scale { get; init; } = 1;
}
