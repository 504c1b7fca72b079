/*
 * Joins the collection, the deck, the filter and the deck tabs, which know nothing of each other
 * here and talk through the subscriptions made in Init. A card chosen or lifted in the collection
 * makes the deck's places shake, and a drop hands the screen position to the deck. Changes of the
 * team come back from HeroesManager and redraw the page through UpdateView, which also runs on
 * each OnShow.
 */
using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>The page on which the player looks over his cards and makes a deck of them.</summary>
public sealed class HeroesCanvas : PageCanvas, ITutorialTarget
{
    readonly CollectionContainer collectionContainer = null!;
    readonly FilterContainer filterContainer = null!;
    readonly TeamContainer teamContainer = null!;
    readonly DeckTabContainer deckTabContainer = null!;
    readonly UIButton postsButton = null!;

    /// <summary>Somebody can get a star.</summary>
    readonly Node postsBadge = null!;
    readonly UIButton almanacButton = null!;

    public CollectionContainer CollectionContainer => collectionContainer;

    public override async Task Init()
    {
        await base.Init();
        // Selection on one side closes the panel on the other: this hides the deck's panel, and
        // the subscription to the deck's OnItemSelected does the reverse.
        collectionContainer
            .OnItemSelected.Where(item => item.IsAvailable)
            .Subscribe(_ => teamContainer.DeselectItem())
            .AddTo(disp);
        collectionContainer.OnItemDeselected.Subscribe(_ => teamContainer.StopShakeAnimation()).AddTo(disp);
        collectionContainer.OnItemChosen.Subscribe(teamContainer.StartShakeAnimation).AddTo(disp);
        // Lifting has to choose the card as a tap does, because TeamContainer.Drop places only the
        // key that StartShakeAnimation has stored; without it a drop would merely stop the
        // shaking.
        collectionContainer
            .CardDrag.OnLifted.Subscribe(item => teamContainer.StartShakeAnimation(item.Key))
            .AddTo(disp);
        collectionContainer.CardDrag.OnDropped.Subscribe(teamContainer.Drop).AddTo(disp);
        teamContainer.OnItemSelected.Subscribe(_ => collectionContainer.DeselectItem()).AddTo(disp);
        filterContainer.OnFilterUpdated.Subscribe(collectionContainer.UpdateFilter).AddTo(disp);
        deckTabContainer.OnDeckUpdated.Subscribe(DI.Need<HeroesManager>().SelectDeck).AddTo(disp);
        // Team changes are passed over while the page is inactive; OnShow catches up on them.
        DI.Need<HeroesManager>()
            .SlotState.OnTeamUpdated.Where(_ => !IsDeactive)
            .Subscribe(_ => UpdateView())
            .AddTo(disp);
        // a full deck has room, too: the tapped card gives up its place
        collectionContainer.Init(new(DI.Need<HeroesManager>(), unit => unit.MainClass, () => true), router, disp);
        teamContainer.Init(router, disp);
        filterContainer.Init(disp);
        deckTabContainer.Init(disp);
        Lead(postsButton, Attraction.WatchPosts, RoutKeys.Hub.hubTowersPage);
        Lead(almanacButton, Attraction.Almanac, RoutKeys.Hub.almanac);
    }

    public override void OnShow() => UpdateView();

    public override void OnHide() => collectionContainer.Clear();

    /// <summary>The first press takes back what was chosen.</summary>
    public override bool OnBackPress()
    {
        // This is read before the deselecting, since hiding the panels can clear what HasChoice
        // looks at, and the answer must tell of the state before the press.
        var hasChoice = teamContainer.HasChoice || collectionContainer.HasChoice;
        teamContainer.DeselectItem();
        collectionContainer.DeselectItem();
        return hasChoice;
    }

    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key switch
        {
            TutorialTriggerKey.SelectSoldier => collectionContainer.GetItem(ArmyInfo.TutorialHero)?.Button,
            TutorialTriggerKey.OpenHeroInfoScreen => collectionContainer.SelectPanel.InfoButton,
            _ => null,
        };

    void Lead(UIButton button, Attraction attraction, RoutKey page)
    {
        // The condition is asked once, as the page is set up; an attraction that opens later shows
        // its button only after another Init.
        button.Node.Active = DI.Need<ICommonConditionManager>().IsOpen(attraction);
        button.OnClick.Subscribe(_ => router.GoTo(page, LoadingScreenKeys.loading)).AddTo(disp);
    }

    void UpdateView()
    {
        // The badge depends on the button's state, which Lead sets, so Init has to come before the
        // first UpdateView. A hidden button never has a badge.
        postsBadge.Active = postsButton.Node.Active && DI.Need<BuildingsManager>().GetCount() > 0;
        // A redraw also ends a pending choice, since TeamContainer.UpdateView hides its panel and
        // stops the shaking.
        collectionContainer.UpdateView();
        teamContainer.UpdateView();
    }
}
