using SkiaSharp;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.VNGames;

/// <summary>Keeps the icons of other games: in memory for the run, and as files between runs.</summary>
sealed class GameIconsLoader
{
    const string IconsFolderName = "VNGamesIcons";
    const int Timeout = 5;
    const int MostBytes = 1 << 20;
    const int MostPixels = 1024;

    readonly Dictionary<string, Task<Sprite?>> iconLoadingByUrl = [];

    /// <param name="forceUpdate">The file is too old to be used.</param>
    /// <returns>No icon after a failure; the next call downloads again.</returns>
    public async Task<(Sprite? Icon, bool IsFresh)> LoadIcon(BannerData banner, bool forceUpdate)
    {
        var (url, file) = (banner.ImagePath, $"{IconsFolderName}/{banner.BannerId}.png");
        if (!iconLoadingByUrl.TryGetValue(url, out var loading))
            loading = iconLoadingByUrl[url] = Task.FromResult(forceUpdate ? null : Decode(file, ReadFile(file)));
        if (loading.IsCompleted)
        {
            if (await loading is { } kept)
                return (kept, false);
            loading = iconLoadingByUrl[url] = Download(url, file);
        }
        return (await loading, true);
    }

    static async Task<Sprite?> Download(string url, string file)
    {
        ResourceUnloadManager.BlockUnload(url);
        var answer = await NetworkBodyRequest.Get(url, Timeout, MostBytes);
        ResourceUnloadManager.UnblockUnload(url);
        if (!answer.Success || Decode(file, answer.Result) is not { } icon)
            return null;
        try
        {
            Files.Write(file, answer.Result);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(GameIconsLoader), e.Message);
        }
        return icon;
    }

    static byte[]? ReadFile(string file)
    {
        try
        {
            return Files.Read(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(GameIconsLoader), e.Message);
            return null;
        }
    }

    /// <summary>A small file can unfold into a huge picture, so its size is looked at first.</summary>
    static Sprite? Decode(string name, byte[]? bytes)
    {
        if (bytes == null)
            return null;
        using var codec = SKCodec.Create(new MemoryStream(bytes));
        if (codec is not { Info: { Width: <= MostPixels, Height: <= MostPixels } })
            return null;
        using var pixels = SKBitmap.Decode(codec);
        return pixels == null ? null : new(name, SKImage.FromBitmap(pixels));
    }
}
