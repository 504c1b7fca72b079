using System.Globalization;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Debug;

/// <summary>Changes a currency in every wallet that holds it, and fills the keys box.</summary>
public sealed class DebugCurrencyItem : DebugControl
{
    readonly Choice dropdown = null!;
    readonly AddressableSpriteView icon = null!;
    readonly Field inputField = null!;
    readonly Button button = null!;
    readonly Button setButton = null!;
    readonly Field inputKeysBox = null!;
    readonly Button keysBoxButton = null!;

    static IReadOnlyList<CurrencyView> Currencies => UiConfig.Current.CurrenciesConfig.Currencies;

    static IEnumerable<BaseCurrencyManager> Wallets =>
        DI.Need<BattleManager>().IsBattle
            ? [DI.Need<MetaCurrencyManager>(), DI.Need<BattleCurrencyManager>()]
            : [DI.Need<MetaCurrencyManager>()];

    protected override void Init()
    {
        Offer(dropdown, Currencies.Select(currency => currency.Name));
        ShowIcon(dropdown.Value);
    }

    protected override void Created()
    {
        dropdown.Changed += ShowIcon;
        Try(button, inputField, amount => Change(amount, emptiesFirst: false), NumberStyles.AllowLeadingSign);
        Try(setButton, inputField, amount => Change(amount, emptiesFirst: true), NumberStyles.AllowLeadingSign);
        Try(keysBoxButton, inputKeysBox, FillKeysBox);
    }

    void ShowIcon(int index) => icon.SetSprite(Currencies[index].Icon);

    bool Change(int amount, bool emptiesFirst)
    {
        var type = Currencies[dropdown.Value].Type;
        return WalletEditor.Change(Wallets, type, amount, emptiesFirst);
    }

    static bool FillKeysBox(int keys)
    {
        var box = State.ShopState.KeysBoxInfo;
        if (box.IsFull)
            return false;
        box.Add(keys);
        return true;
    }
}
