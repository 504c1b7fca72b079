using System.Text;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.Store;

namespace Vendral.Toolkit.Features;

/// <summary>More that can be asked of the backend, its products and offers.</summary>
public static class StoreExtensions
{
    extension(TRZAFeature backend)
    {
        public bool IsProduction => backend.Manager?.State.IsProduction ?? false;
        public IReadOnlyDictionary<string, DiscountInfo>? Discounts => backend.PurchaseModules?.Selected?.Discounts;

        /// <summary>Where a downloaded file lies; null where the built-in one counts.</summary>
        public string? PathToFile(string name) => backend.Manager?.FilesModule.GetFilePath(name);
    }

    extension(PurchaseTRZAItem item)
    {
        public string IosIapName => item.InternalIosIapName.Length > 0 ? item.InternalIosIapName : item.IapName;
        public string AndroidIapName =>
            item.InternalAndroidIapName.Length > 0 ? item.InternalAndroidIapName : item.IapName;
        public string PlatformInAppName => item.AndroidIapName;
    }

    extension(OfferItem item)
    {
        public bool BoundToShopItem => item.ShopItemName.Length > 0;
        public bool HasHardPrice => item.HardPrice != null;
    }

    public static PurchaserType ToPurchaserType(this OfferUserType type) => (PurchaserType)type;

    /// <summary>A downloaded file in ASCII, with "?" for all other letters.</summary>
    public static byte[]? RawByName(this TRZAFilesFeature files, string fileName) =>
        files.GetFileFromTRZA(fileName) is { } text ? Encoding.ASCII.GetBytes(text) : null;

    /// <summary>The first file of a zip archive whose name has these letters. A downloaded archive comes before a shipped one.</summary>
    /// <typeparam name="T">Bytes, a text, or a record of parameters.</typeparam>
    public static T? GetAssetFromBundleByName<T>(this TRZAFilesFeature files, string bundleName, string fileName)
        where T : class
    {
        var content = files
            .OpenBundle(bundleName)
            .FirstOrDefault(file => file.Key.Contains(fileName, StringComparison.OrdinalIgnoreCase))
            .Value;
        if (content is null or T)
            return content as T;
        var text = Encoding.UTF8.GetString(content);
        return text as T ?? RemoteParameters.Read<T>(Engine.Json.Parse(text));
    }

    /// <summary>Empty where it is missing or damaged.</summary>
    static Dictionary<string, byte[]> OpenBundle(this TRZAFilesFeature files, string name)
    {
        try
        {
            var archive = files.Downloaded?.GetFilePath(name) is { } path ? Files.Read(path) : Assets.Find(name)?.Bytes;
            return Unzipper.UnzipArchive(archive ?? []);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(TRZAFilesFeature), $"Failed to load AssetBundle! {name}: {e.Message}");
            return [];
        }
    }

    public static Task<AsyncResult> RestorePurchases(this TRZAShoppingManager shopping) =>
        VNGC.Features.Need<TRZAFeature>().RestorePurchases();

    /// <summary>What a subscription costs for one of its periods.</summary>
    public static string ReplaceWithPeriodicPrice(this PurchaseTRZAItem? item, double price, int period) =>
        item.ReplaceLocalizedPrice(Math.Round(price / period, 2));
}
