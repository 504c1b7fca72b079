using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>A bar in which some currencies are seen only for a while, when the player gets more of them.</summary>
public class CurrencyContainerAnimationMove : CurrencyContainer
{
    readonly CurrencyType[] currencyInVisible = [];
    readonly List<HiddenCurrency> hidden = [];

    public override void Init(CurrenciesViewConfig config, params BaseCurrencyManager[] currencyManagers)
    {
        base.Init(config, currencyManagers);
        foreach (var type in currencyInVisible.Where(t => FindItem(t) == null))
        {
            var item = AddItem();
            item.Init(config.GetCurrencyView(type).Needed(), GetCurrency(type));
            hidden.Add(new(item));
        }
    }

    /// <summary>Hides at once what would leave later.</summary>
    public override void Disable() => hidden.ForEach(h => h.Hide());

    protected bool IsInvisible(CurrencyType type) => currencyInVisible.Contains(type);

    protected override CurrencyItem? FindItem(CurrencyType type) => base.FindItem(type) ?? FindHidden(type)?.Item;

    /// <summary>Brings a hidden currency into the bar for a while, and calls back once it is there.</summary>
    /// <inheritdoc cref="HiddenCurrency.Show"/>
    protected void PlayResize(Block onShown, CurrencyType type, PDouble startValue, float seconds) =>
        FindHidden(type)?.Show(onShown, startValue, seconds);

    protected override void Update()
    {
        foreach (var item in hidden)
            item.Tick(Loop.Real.Delta);
    }

    HiddenCurrency? FindHidden(CurrencyType type) => hidden.Find(h => h.Item.Type == type);
}
