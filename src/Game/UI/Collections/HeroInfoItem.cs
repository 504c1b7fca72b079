/*
 * Shows a hero's level and price on his info page and sells him the next level. A tap only starts
 * the checkout; the view grows when HeroesManager reports a rise of this very key, so a rise from
 * elsewhere is shown as well. Celebrate then adds a bounce of the level to what the base class
 * does.
 */
using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A hero's level, and the button for the next one.</summary>
public sealed class HeroInfoItem : CardInfoItem
{
    readonly Label level = null!;
    readonly PriceTag upgradeButton = null!;
    readonly LazyInject<HeroesManager> heroesManager = new();

    /// <summary>Null while there is nothing to raise.</summary>
    public UIButton? UpgradeButton => upgradeButton.Node.Active ? upgradeButton : null;

    protected override ICardCollection Collection => Heroes;

    HeroesManager Heroes => heroesManager.Value;

    public override void Init(HeroCard card, CompositeDisposable disp)
    {
        notEnoughCards.Localize(card.SourcesKey);
        base.Init(card, disp);
        upgradeButton
            .OnClick.Subscribe(_ => Checkout.Buy(Heroes.NextLevel(Key), upgradeButton.Node).Forget())
            .AddTo(disp);
        Heroes.OnUpdateHero.Where(risen => risen == Key).Subscribe(_ => Grow()).AddTo(disp);
    }

    protected override void ShowRank(CardRank? rank)
    {
        // Without a next level the price passed on is null. The label is apart from that: a hero
        // without a rank is shown at level 1.
        upgradeButton.Show(Heroes.NextLevel(Key)?.Price);
        level.Localize(rank is { IsHighest: true } ? "HEROES_MAX" : "LEVEL_CUSTOM", data: $"{rank?.Value ?? 1}");
    }

    protected override void Celebrate()
    {
        base.Celebrate();
        Feedback.Bounce(level.Node);
    }
}
