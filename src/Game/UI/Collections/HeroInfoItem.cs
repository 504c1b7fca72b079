using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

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
    readonly Subject onGrown = new();
    string key = "";

    /// <summary>The card was bought, or rose by a level.</summary>
    public Observable<Unit> OnGrown => onGrown;

    /// <summary>Null while there is nothing to raise.</summary>
    public UIButton? UpgradeButton => upgradeButton.Node.Active ? upgradeButton : null;

    HeroesManager Heroes => heroesManager.Value;

    public void Init(HeroCard card, CompositeDisposable disp)
    {
        key = card.Key;
        card.Dress(icon);
        icon.Auto = Loop.Real;
        icon.Node.Scale = new(card.Figure.ScaleOnInfoDescription);
        upgradeButton.OnClick.Subscribe(_ => Checkout.Buy(Heroes.NextLevel(key), upgradeButton.Node)).AddTo(disp);
        buyButton.OnClick.Subscribe(_ => OnBuyButtonClicked()).AddTo(disp);
        Heroes.OnUpdateHero.Where(risen => risen == key).Subscribe(_ => Celebrate()).AddTo(disp);
        DI.Need<Purchases>().OnChanged.Subscribe(_ => UpdateView()).AddTo(disp);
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
        upgradeButton.Show(Heroes.NextLevel(key)?.Price);
        buyButton.Show(Heroes.NewCard(key)?.Price);
        level.Localize(maxTier.Active ? "HEROES_MAX" : "LEVEL_CUSTOM", data: $"{hero?.Level ?? 1}");
        progress.Show(hero, Heroes);
    }

    void OnBuyButtonClicked()
    {
        if (Checkout.Buy(Heroes.NewCard(key), buyButton.Node))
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
