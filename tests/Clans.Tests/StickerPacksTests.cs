using Vendral.Clans.Stickers;
using Vendral.GameCore.Core;

namespace Vendral.Clans.Tests;

public sealed class StickerPacksTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(content, recursive: true);

    [Fact]
    public void Of_stickers_that_are_called_the_same_the_first_counts_and_a_bad_pack_costs_only_itself()
    {
        Write("a", """{"id": "a", "stickers": [{"id": "x", "price": 1}, {"id": "x", "price": 2}, {"id": "y"}]}""");
        Write("b", """{"id": "b", "stickers": {"0": {"id": "z", "sticker_type": 1}, "1": {"id": "y", "price": 3}}}""");
        Write("again", """{"id": "a", "stickers": [{"id": "w"}]}""");
        Write("broken", "{");
        using var stage = new Stage(content: content);
        string[] folders = ["a", "nowhere", "broken", "b", "again"];
        var cache = new StickersCache([.. folders.Select(f => new BundleInfo { IsLocal = true, LocalPath = f })]);
        var loads = 0;
        cache.OnStickerPacksLoaded += () => loads++;

        cache.Load();
        cache.Load();
        stage.Until(() => loads == folders.Length);

        Assert.Equal(
            ["x 1 Buyable", "y 0 Buyable", "z 0 Hided"],
            cache.AllStickers().Values.Select(s => $"{s.Id} {s.Price.Value} {s.StickerType}")
        );
        cache.Unload();
        cache.Load();
        stage.Until(() => loads == 2 * folders.Length);
    }

    void Write(string pack, string config)
    {
        Directory.CreateDirectory(Path.Combine(content, pack));
        File.WriteAllText(Path.Combine(content, pack, "config.json"), config);
    }
}
