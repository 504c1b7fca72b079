using System.Text.Json.Nodes;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Stickers;

/// <summary>
/// Reads the packs of stickers. Each is a bundle: the text "config" lists the stickers, and their pictures lie beside it.
/// </summary>
sealed class StickersCache(IReadOnlyList<BundleInfo> bundles)
{
    const string LogTag = "StickersCache";

    readonly OrderedDictionary<string, IReadOnlyList<StickerData>> loadedStickerPacks = [];
    readonly List<IBundleProxy> openBundles = [];
    BundlerManager? bundler;
    int waiting;
    bool loaded;

    /// <summary>A bundle has answered, whether it could be opened or not. None waits for one that is slow to come.</summary>
    public event Block? OnStickerPacksLoaded;

    /// <summary>It keeps its pictures after a scene has closed.</summary>
    BundlerManager Bundler => bundler ??= new Node("stickers", Scenes.Persistent).Add<BundlerManager>();

    /// <summary>Nothing where that was done, or is being done.</summary>
    public void Load()
    {
        if (loaded || waiting > 0 || bundles.Count == 0)
            return;
        loadedStickerPacks.Clear();
        waiting = bundles.Count;
        foreach (var info in bundles)
            Bundler.LoadAssetBundle(info, OnBundleLoaded);
    }

    /// <summary>Gives the pictures back. Those that are still being loaded stay for the next user.</summary>
    public void Unload()
    {
        if (!loaded)
            return;
        openBundles.ForEach(Bundler.UnloadAssetBundle);
        openBundles.Clear();
        loaded = false;
    }

    /// <summary>By their ids. Of two that are called the same, the first counts.</summary>
    public OrderedDictionary<string, StickerData> AllStickers()
    {
        OrderedDictionary<string, StickerData> all = [];
        foreach (var sticker in loadedStickerPacks.Values.SelectMany(pack => pack))
            if (!all.TryAdd(sticker.Id, sticker))
                Log.Warn(LogTag, $"Stickers Dictionary already contains sticker with id:{sticker.Id}");
        return all;
    }

    void OnBundleLoaded(BundleLoadInfo answer)
    {
        if (answer.Bundle is { } bundle)
        {
            openBundles.Add(bundle);
            ReadPack(bundle, answer.Info.Id);
        }
        else
            Log.Warn(LogTag, $"Bundle with id:{answer.Info.Id} Loading Error");
        loaded = --waiting == 0;
        OnStickerPacksLoaded.SafeInvoke();
    }

    void ReadPack(IBundleProxy bundle, int bundleId)
    {
        if (bundle.LoadAsset<string>("config") is not { } text || !Json.TryParse(text, out var config))
        {
            Log.Warn(LogTag, $"Bundle with id:{bundleId} Bundle Config Loading Error");
            return;
        }
        if (!loadedStickerPacks.TryAdd(config.Text("id"), config.Get("stickers").ListOf(Read) ?? []))
            Log.Warn(LogTag, $"Packs already contains pack with id:{bundleId}");

        StickerData Read(JsonNode? sticker) =>
            new(
                sticker.Text("id"),
                sticker.Long("price"),
                bundle.LoadAsset<Sprite>(sticker.Text("picture_path_key")),
                (StickerType)sticker.Int("sticker_type")
            );
    }
}

/// <param name="Price">In crystals.</param>
public sealed record StickerData(string Id, PLong Price, Sprite? Picture, StickerType StickerType);

public enum StickerType
{
    Buyable,

    /// <summary>Cannot be bought: nobody sees it before he has it.</summary>
    Hided,
}
