using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>The row of posts. While a card is picked they shake, and a free one that is tapped takes it.</summary>
public sealed class TowerTeamContainer : Component
{
    readonly Node itemTemplate = null!;
    readonly Node content = null!;
    readonly TeamSelectPanel selectPanel = null!;

    /// <summary>Says what the posts are for, or what to do with the picked card.</summary>
    readonly Label hint = null!;

    readonly LazyInject<WatchPosts> posts = new();
    readonly List<TowerTeamSlotItem> items = [];
    readonly Subject onItemSelected = new();
    IRouter router = null!;
    string? selectedBuildingId;

    /// <summary>The panel opened over one of its posts.</summary>
    public Observable<Unit> OnItemSelected => onItemSelected;

    /// <summary>One of its cards was tapped, or another one waits for a post.</summary>
    public bool HasChoice => selectPanel.Key != null || selectedBuildingId != null;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        selectPanel.Init(router, disp);
        selectPanel.OnClicked.Subscribe(_ => selectPanel.Hide()).AddTo(disp);
        selectPanel.OnRemoveButtonClicked.Subscribe(posts.Value.Remove).AddTo(disp);
    }

    /// <summary>Locked posts stand last.</summary>
    public void UpdateView()
    {
        items.ForEach(item => item.Node.Destroy());
        items.Clear();
        foreach (var slot in posts.Value.Slots.OrderBy(posts.Value.IsLocked))
        {
            var item = itemTemplate.Copy(content).Need<TowerTeamSlotItem>();
            item.Node.Name = $"post{slot.SlotId}";
            item.Init(slot, router, onUnlocked: UpdateView);
            item.Own(item.OnClicked.Subscribe(_ => OnItemClicked(item)));
            items.Add(item);
        }
        Pick(null);
    }

    /// <param name="key">Null takes the choice back.</param>
    public void Pick(string? key)
    {
        selectPanel.Hide();
        selectedBuildingId = key;
        items.ForEach(item => item.Shake(key != null));
        hint.Localize(
            key == null ? "POSTS_HINT"
            : posts.Value.GetEmptySlot() != null ? "POSTS_HINT_FREE"
            : posts.Value.IsOnWatch(key) ? "POSTS_HINT"
            : "POSTS_HINT_FULL"
        );
    }

    /// <summary>The picked card was dragged to this place of the screen. Who stands on a post there is relieved.</summary>
    public void Drop(Vector2 place)
    {
        if (selectedBuildingId is { } picked && items.Find(i => i.Node.WorldRect.Contains(place)) is { } post)
            Place(picked, post.Slot);
        Pick(null);
    }

    public void Place(string key, SlotSaveData? slot)
    {
        if (slot == null)
            return;
        var isPlaced = posts.Value.Place(key, slot);
        // the row has been built anew
        var post = items.First(item => item.Slot == slot).Node;
        if (!isPlaced)
        {
            Feedback.Refuse(post);
            return;
        }
        Feedback.Play(SfxKeys.cardPlaced);
        Feedback.Bounce(post);
    }

    void OnItemClicked(TowerTeamSlotItem item)
    {
        if (item.Card != null && item.Card.Key == selectPanel.Key)
            selectPanel.Hide();
        else if (item.Card is { } card)
        {
            onItemSelected.OnNext();
            selectPanel.Show(card, item.Node);
        }
        else if (selectedBuildingId is { } picked)
            Place(picked, item.Slot);
    }
}
