using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>The figure of a card with its level, and the button for its next step: buying it, or raising it.</summary>
public sealed class HeroInfoItem : Component
{
    readonly SkeletonView icon = null!;
    readonly Label level = null!;
    readonly CardProgress progress = null!;
    readonly PriceTag upgradeButton = null!;
    readonly PriceTag buyButton = null!;
    readonly Node notEnoughCards = null!;
    readonly Node maxTier = null!;
    readonly Emitter effectUpgrades = null!;

    readonly LazyInject<HeroesManager> heroesManager = new();
    readonly LazyInject<MetaCurrencyManager> currencyManager = new();
    readonly Subject onGrown = new();
    string key = "";

    /// <summary>The card was bought, or rose by a level.</summary>
    public Observable<Unit> OnGrown => onGrown;

    /// <summary>Null while there is nothing to raise.</summary>
    public UIButton? UpgradeButton => upgradeButton.Node.Active ? upgradeButton : null;

    HeroesManager Heroes => heroesManager.Value;
    Price UpgradePrice => new(CurrencyType.Soft, Heroes.GetUpgradePrice(key));
    Price BuyPrice => new(CurrencyType.Hard, Heroes.GetBuyPrice(key));

    public void Init(HeroCard card, IRouter router, CompositeDisposable disp)
    {
        key = card.Key;
        card.Dress(icon);
        icon.Auto = Loop.Real;
        icon.Node.Scale = new(card.Figure.ScaleOnInfoDescription);
        upgradeButton.OnClick.Subscribe(_ => OnUpgradeClicked(router)).AddTo(disp);
        buyButton.OnClick.Subscribe(_ => OnBuyButtonClicked(router)).AddTo(disp);
        Heroes.OnUpdateHero.Where(risen => risen == key).Subscribe(_ => Celebrate()).AddTo(disp);
        currencyManager.Value.OnCurrencyUpdated.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
    }

    protected override void Update()
    {
        if (icon.Skeleton.Track is { Loop: false } bow && bow.Time >= bow.Length)
            icon.Skeleton.Play("idle_1", true);
    }

    void UpdateView()
    {
        var hero = Heroes.GetSaveData(key);
        var hasCards = hero != null && Heroes.HasCardsToUpgrade(hero);
        maxTier.Active = hero != null && !Heroes.HasNextLevel(hero, out _);
        notEnoughCards.Active = hero != null && !hasCards && !maxTier.Active;
        upgradeButton.Show(hasCards ? UpgradePrice : null);
        buyButton.Show(hero == null && BuyPrice.Value >= 0 ? BuyPrice : null);
        level.Localize(maxTier.Active ? "HEROES_MAX" : "LEVEL_CUSTOM", data: $"{hero?.Level ?? 1}");
        progress.Show(hero, Heroes);
    }

    void OnUpgradeClicked(IRouter router)
    {
        if (currencyManager.Value.CanBuy(UpgradePrice))
            Heroes.UpgradeCard(key);
        else
            router.OfferCurrency(UpgradePrice, upgradeButton.Node);
    }

    void OnBuyButtonClicked(IRouter router)
    {
        if (!currencyManager.Value.Buy(BuyPrice, AnalyticsKeys.SpendHard.PurchaseHero))
        {
            router.OfferCurrency(BuyPrice, buyButton.Node);
            return;
        }
        Heroes.OpenHero(key);
        Celebrate();
    }

    void Celebrate()
    {
        UpdateView();
        effectUpgrades.Play();
        icon.Skeleton.Play("skill_1", false);
        Feedback.Play(SfxKeys.levelUp);
        Feedback.Bounce(level.Node);
        onGrown.OnNext();
    }
}
