using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>The page of the watch posts, and of the cards that compete for them.</summary>
public sealed class TowersCanvas : PageCanvas
{
    readonly CollectionContainer collectionContainer = null!;
    readonly FilterContainer filterContainer = null!;
    readonly TowerTeamContainer teamContainer = null!;
    readonly LazyInject<WatchPosts> posts = new();

    public override async Task Init()
    {
        await base.Init();
        var towers = DI.Need<BuildingsManager>();
        var list = collectionContainer;
        list.Init(new(towers, unit => unit.SubClass, () => posts.Value.GetEmptySlot() != null), router, disp);
        list.OnItemSelected.Subscribe(item => teamContainer.Pick(item.IsAvailable ? item.Key : null)).AddTo(disp);
        list.OnItemDeselected.Subscribe(_ => teamContainer.Pick(null)).AddTo(disp);
        list.OnItemChosen.Subscribe(key => teamContainer.Place(key, posts.Value.GetEmptySlot())).AddTo(disp);
        list.CardDrag.OnLifted.Subscribe(item => teamContainer.Pick(item.Key)).AddTo(disp);
        list.CardDrag.OnDropped.Subscribe(teamContainer.Drop).AddTo(disp);
        list.SelectPanel.OnRemoveButtonClicked.Subscribe(posts.Value.Remove).AddTo(disp);
        teamContainer.OnItemSelected.Subscribe(_ => list.DeselectItem()).AddTo(disp);
        filterContainer.OnFilterUpdated.Subscribe(list.UpdateFilter).AddTo(disp);
        towers.BuildingsState.OnTeamUpdated.Where(_ => !IsDeactive).Subscribe(_ => UpdateView()).AddTo(disp);
        teamContainer.Init(router, disp);
        filterContainer.Init(disp);
    }

    public override void OnShow() => UpdateView();

    public override void OnHide() => collectionContainer.Clear();

    /// <summary>The first press takes back what was chosen.</summary>
    public override bool OnBackPress()
    {
        var hasChoice = teamContainer.HasChoice || collectionContainer.HasChoice;
        collectionContainer.DeselectItem();
        return hasChoice;
    }

    void UpdateView()
    {
        posts.Value.VacateLocked();
        teamContainer.UpdateView();
        // last, since a newcomer in it asks the posts to wait for him
        collectionContainer.UpdateView();
    }
}
