using System.Globalization;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Debug;

/// <summary>What the shop's gold packs hold in each act.</summary>
public sealed class DebugHardToSoftController : DebugControl
{
    readonly Choice locationDropdown = null!;
    readonly Choice goldpackDropdown = null!;
    readonly Button calculateButton = null!;
    readonly Button fullInfoCopy = null!;
    readonly Label resultText = null!;

    static List<LocationData> Locations => [.. DI.Need<MapsDataConfig>().Locations];

    static List<ShopItemData> Packs =>
        DI.Need<ShopConfig>().ShopItems.FindAll(item => item.Name?.Contains("SOFT_") == true);

    protected override void Init()
    {
        Offer(locationDropdown, Locations.Select(location => location.Id));
        Offer(goldpackDropdown, Packs.Select(pack => pack.Name.Needed()));
    }

    protected override void Created()
    {
        Try(calculateButton, Calculate);
        Do(fullInfoCopy, () => Input.Clipboard = string.Join('\n', Locations.Select(Line)));
    }

    bool Calculate()
    {
        if (
            Packs.ElementAtOrDefault(goldpackDropdown.Value) is not { } pack
            || Gold(pack, locationDropdown.Value) is not { } gold
        )
            return false;
        resultText.Localize("DEBUG_RESULT", data: gold);
        return true;
    }

    static string Line(LocationData location, int index) =>
        string.Join(',', Packs.Select(pack => Gold(pack, index)).OfType<string>().Prepend(location.Id));

    static string? Gold(ShopItemData pack, int location) =>
        pack.Awards.OfType<SoftCurrencyReward>().FirstOrDefault() is { } gold
            ? DI.Need<MetaCurrencyManager>()
                .GetSoftValueByHard(gold.HardCoefficient, gold.Amount, location)
                .Value.ToString(CultureInfo.InvariantCulture)
            : null;
}
