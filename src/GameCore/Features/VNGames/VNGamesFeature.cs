using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.VNGames;

/// <summary>The makers' other games. Their list is fetched when somebody first wants to show it.</summary>
public sealed class VNGamesFeature(VNGamesFeatureConfig config)
    : SaveableFeature<VNGamesState>(FeatureDependencyType.VNGames, "vngames", "VNGames Feature")
{
    const int MaxTryCount = 3;
    const int MostListBytes = 256 << 10;

    readonly GameIconsLoader iconsLoader = new();
    CoreDefaultsFeature core = null!;
    (string Language, Task<IReadOnlyList<BannerData>> Answer)? banners;

    public override FeatureDependencyType[] DependencyMask => [FeatureDependencyType.CoreDefaults];

    /// <summary>
    /// All callers share one answer for each language, since it has the games' names; it is empty when every attempt has
    /// failed.
    /// </summary>
    public Task<IReadOnlyList<BannerData>> LoadBanners()
    {
        var language = VNGC.Localization.CurrentLanguageCode;
        if (banners?.Language != language)
            banners = (language, LoadData());
        return banners.Value.Answer;
    }

    /// <summary>The game's icon; null where it cannot be had.</summary>
    public async Task<Sprite?> LoadBanner(BannerData banner)
    {
        var now = Device.Clock.GetUtcNow().ToUnixTimeSeconds();
        var last = State.Downloads?.Find(download => download.Id == banner.BannerId)?.Time ?? 0;
        var (icon, isFresh) = await iconsLoader.LoadIcon(banner, forceUpdate: last + core.VnGamesTimeToLive < now);
        if (icon != null && (isFresh || last > now))
        {
            (State.Downloads ??= []).RemoveAll(download => download.Id == banner.BannerId);
            State.Downloads.Add(new() { Id = banner.BannerId, Time = now });
        }
        return icon;
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        core = featureStorage.Need<CoreDefaultsFeature>();

    async Task<IReadOnlyList<BannerData>> LoadData()
    {
        for (var tryCount = 0; tryCount < MaxTryCount; tryCount++)
        {
            var answer = await NetworkBodyRequest.Get(config.DataUrl, config.TimeoutLoadIcon, MostListBytes);
            if (answer.Success && NetworkApiRequest.Read(answer.Result) is JsonObject list)
                return
                [
                    .. (list.Get("response").Get("banners") as JsonArray ?? [])
                        .OfType<JsonObject>()
                        .Select(BannerData.Read),
                ];
        }
        return [];
    }
}

/// <param name="Link">Its id in the store.</param>
public sealed record BannerData(int BannerId, string Name, string ImagePath, string Link, string UrlScheme)
{
    /// <summary>The player has seen it.</summary>
    public bool IsOld
    {
        get => Prefs.Get(SeenKey, 0) == 1;
        set
        {
            if (IsOld == value)
                return;
            Prefs.Set(SeenKey, value ? 1 : 0);
            Prefs.Save();
        }
    }

    /// <summary>The scheme comes from a server, which must not reach other preferences by it.</summary>
    string SeenKey => $"vngames_seen_{UrlScheme}";

    public static BannerData Read(JsonObject json) =>
        new(
            (int)json.Long("banner_id"),
            json.Text("name"),
            json.Text("img"),
            json.Text("link"),
            json.Text("url_shema")
        );
}

public sealed class VNGamesState
{
    [JsonPropertyName("bnrstmupdt"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public List<IconDownload>? Downloads { get; set; }
}

public sealed class IconDownload
{
    [JsonPropertyName("id")]
    public int Id { get; set; }

    /// <summary>Unix seconds.</summary>
    [JsonPropertyName("time")]
    public long Time { get; set; }
}

public sealed class VNGamesFeatureConfig : FeatureConfig
{
    public string DataUrl { get; init; } = "";

    /// <summary>Seconds for the list.</summary>
    public int TimeoutLoadIcon { get; init; } = 5;

    public override Feature CreateFeature(IAppEvents appEvents) => new VNGamesFeature(this);
}
