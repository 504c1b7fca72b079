/*
 * Shows one hero in a window and sells his next level. Init reads his id from the route, fills the
 * lasting parts once through Show, and leaves what can change to UpdateView, which runs at the end
 * of Init and again whenever a hero is updated or the purchases change. UpgradeHero redraws
 * nothing itself after paying and leaves that to these subscriptions.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Offers;

public sealed record HeroStatAlertData(string HeroId);

/// <summary>
/// A closer look at the hero of an offer. One that the player has already can be raised here; of one that only a newer
/// version has there is nothing to see.
/// </summary>
public sealed class HeroStatAlert : WindowCanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly SkeletonView skeletonGraphic = null!;
    readonly Label levelText = null!;
    readonly CardProgress slider = null!;
    readonly HeroInfoDescription infoDescription = null!;
    readonly PriceTag upgradeButton = null!;
    readonly Label needMoreCards = null!;

    /// <summary>Only tells that he is in the deck, which is put together on the heroes' page.</summary>
    readonly Node selectMark = null!;
    readonly UIButton okButton = null!;
    readonly LazyInject<HeroesManager> heroes = new();
    string heroId = "";

    HeroesManager Heroes => heroes.Value;

    public override async Task Init()
    {
        await base.Init();
        heroId = router.GetRoutArgData<HeroStatAlertData>(RoutArgKeys.Alerts.HeroStatAlert.heroStatData)?.HeroId ?? "";
        var onGrown = Heroes.OnUpdateHero.AsUnitObservable();
        // Without a card for this id the figure and description are not filled, but the rest of
        // the window is still set up, its way out included.
        if (HeroCard.Find(heroId) is { } card)
            Show(card, onGrown);
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), UiConfig.Current.CurrenciesConfig, router);
        onGrown.Subscribe(_ => UpdateView()).AddTo(disp);
        DI.Need<Purchases>().OnChanged.Subscribe(_ => UpdateView()).AddTo(disp);
        upgradeButton.OnClick.Subscribe(_ => UpgradeHero().Forget()).AddTo(disp);
        okButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        UpdateView();
    }

    /// <summary>
    /// The OK button comes through here too, so an active tutorial holds the window open against it
    /// as well.
    /// </summary>
    public override void GoBack()
    {
        if (!DI.Need<TutorialController>().IsActive)
            base.GoBack();
    }

    void Show(HeroCard card, Observable<Unit> onGrown)
    {
        needMoreCards.Localize(card.SourcesKey);
        card.Dress(skeletonGraphic);
        skeletonGraphic.Auto = Loop.Real;
        skeletonGraphic.Node.Scale = new(card.Figure.ScaleOnInfoDescription);
        // The description gets onGrown and disp to follow the hero by itself, so UpdateView leaves
        // it alone.
        infoDescription.Init(card, onGrown, disp);
    }

    void UpdateView()
    {
        // Null without upgrade data or without a save. Then the level reads 1, the note on missing
        // cards is hidden and the OK button appears.
        var hero = Heroes.GetUpgradeData(heroId) == null ? null : Heroes.GetSaveData(heroId);
        levelText.Localize("LEVEL_CUSTOM", data: $"{hero?.Level ?? 1}");
        slider.Show(Heroes.GetRank(heroId));
        upgradeButton.Show(Heroes.NextLevel(heroId)?.Price);
        // Seen only for an owned hero who has a further level and too few cards for it, so it is
        // gone at the last level. The null test must come first, as the other two take the hero.
        needMoreCards.Node.Active = hero != null && Heroes.HasNextLevel(hero, out _) && !Heroes.HasCardsToUpgrade(hero);
        selectMark.Active = Heroes.HeroIsSelect(heroId);
        okButton.Node.Active = hero == null;
    }

    async Task UpgradeHero()
    {
        // Looked up anew at each tap, since he may have grown since the last one. The same level
        // is then checked for its price and bought.
        if (Heroes.NextLevel(heroId) is not { } level)
            return;
        // The sound waits for Buy to report success. When the player cannot pay, the router offers
        // more money, unless Checkout counts the tap as a double click.
        if (DI.Need<Purchases>().CanPay(level.Price))
        {
            if (await Checkout.Buy(level, upgradeButton.Node))
                Feedback.Play(SfxKeys.levelUp);
        }
        else if (!Checkout.IsDoubleClick(upgradeButton.Node))
            router.OfferExtraMoney(level.Price).Forget();
    }
}
