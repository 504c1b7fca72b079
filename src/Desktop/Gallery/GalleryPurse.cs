/*
 * Lets buttons give and take currency and animates what is gained. Purse keeps the amounts in
 * memory, and each change goes through its AddCurrency, which tells its listeners. GalleryBar
 * answers in UpdateCurrency: it asks for the new amount and the last change, and for a gain sends
 * icons to the counter while the number runs up.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.Desktop.Gallery;

/// <summary>Gives and takes money, to see it fly.</summary>
public sealed class GalleryPurse : Component
{
    readonly GalleryBar bar = null!;
    readonly UIButton[] give = [];
    readonly BuyCardButton buy = null!;
    readonly CurrencyType[] gives = [];
    readonly double[] amounts = [];

    protected override void Created()
    {
        var purse = new Purse();
        var price = new Price(CurrencyType.Soft, 500);
        var views = UiConfig.Current.CurrenciesConfig;
        bar.Init(views, purse);
        // Buttons, currencies and amounts are matched by position, and Zip ends with the shortest
        // of them.
        foreach (var (button, type, amount) in give.Zip(gives, amounts))
            button.OnClick.Subscribe(_ => purse.AddCurrency(type, amount));
        buy.Init(views.GetCurrencyView(price.Currency).Needed(), price);
        buy.OnClick.Subscribe(_ => purse.Buy(price, ""));
    }

    /// <summary>
    /// A currency without an entry counts as 0 and is not had until AddCurrency gives it one.
    /// </summary>
    internal sealed class Purse : BaseCurrencyManager
    {
        readonly Dictionary<CurrencyType, double> amounts = new()
        {
            [CurrencyType.Soft] = 12450,
            [CurrencyType.Hard] = 380,
            [CurrencyType.Keys] = 3,
        };
        /// <summary>
        /// The change made by the last AddCurrency, whatever its type; it belongs to the currency
        /// whose update is being told.
        /// </summary>
        double diff;

        public override bool HasCurrency(CurrencyType type) => amounts.ContainsKey(type);

        public override PDouble GetCurrency(CurrencyType type) => amounts.GetValueOrDefault(type);

        public override PDouble GetDiffByOld(CurrencyType type) => diff;

        public override PDouble GetOldCurrency(CurrencyType type) => GetCurrency(type) - diff;

        /// <summary>
        /// Paying is adding a negative amount: a price of 500 takes 12450 to 11950. If CanBuy
        /// refuses, nothing changes and no update is told.
        /// </summary>
        public override bool Buy(Price price, string source) =>
            CanBuy(price) && AddCurrency(price.Currency, -price.Value);

        public override bool AddCurrency(CurrencyType type, PDouble value)
        {
            // The amount and the difference are both set before the update is told, because
            // listeners read them while they are being called.
            amounts[type] = GetCurrency(type) + value;
            diff = value;
            TellUpdated(type);
            return true;
        }
    }
}

/// <summary>Shows each gain: the counter runs while the icons arrive.</summary>
public sealed class GalleryBar : CurrencyContainerAnimationMove
{
    public override void UpdateCurrency(CurrencyType type)
    {
        // Losses and zero changes go to the base class without icons. For a currency not visible
        // yet, the bar is resized first, with the old amount, and Show is passed along as a
        // callback.
        var (now, gain) = (GetCurrency(type), FindCurrencyManager(type).Needed().GetDiffByOld(type));
        if (gain <= 0)
            base.UpdateCurrency(type);
        else if (IsInvisible(type))
            PlayResize(() => Show(type, now, gain), type, now - gain, 3.3f);
        else
            Show(type, now, gain);
    }

    void Show(CurrencyType type, double now, double gain)
    {
        var counter = FindItem(type).Needed();
        // The receiver is kept on the counter, so that repeated gains share one.
        var receiver = counter.Node.Get<DropItemReceiver>() ?? counter.Node.Add<DropItemReceiver>();
        var icon = Config.GetCurrencyView(type).Needed().Icon.Load();
        VNGC.Features.DropItemSystem()?.DropItem(new("", icon, UIButton.ClickPositionLast, 3, 6), receiver);
        // Counts from the old amount to the new, such as 12450 to 12950 for a gain of 500; the
        // delay gives the icons time to fly.
        counter.Count(now - gain, now, 1, delay: 1);
    }
}
