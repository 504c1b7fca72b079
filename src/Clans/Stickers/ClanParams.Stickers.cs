namespace Vendral.Clans.Core;

public sealed partial class ClanParams
{
    /// <summary>The packs of stickers.</summary>
    public List<BundleInfo> StickerPackBundlesInfo { get; init; } = [];
}
