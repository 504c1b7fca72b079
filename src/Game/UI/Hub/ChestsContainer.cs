using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The chests that the player won, in the order in which they came.</summary>
public sealed class ChestsContainer : Component
{
    const string SlotTemplate = "ui/hub/ChestSlot";

    readonly List<ChestSlot> places = [];
    readonly LazyInject<ChestsManager> chests = new();

    /// <summary>Null while the player has none.</summary>
    public ChestSlot? FirstChest => places[0].Chest == null ? null : places[0];

    public void Init(IRouter router, CompositeDisposable disp)
    {
        while (places.Count < chests.Value.CountPlaces)
            places.Add(AddPlace());
        foreach (var slot in places)
            slot.OnClick.Subscribe(_ => Tap(slot, router)).AddTo(disp);
        chests.Value.ChestsUpdated.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
    }

    ChestSlot AddPlace()
    {
        var place = Templates.Build<ChestSlot>(SlotTemplate, Node);
        place.Node.Name = "slots";
        return place;
    }

    void UpdateView()
    {
        for (var i = 0; i < places.Count; i++)
            places[i].Show(chests.Value.State.Chests.ElementAtOrDefault(i));
    }

    void Tap(ChestSlot slot, IRouter router)
    {
        switch (slot.Chest)
        {
            case { Status: ChestStatus.Opened } chest:
                DI.Need<Granter>().Open(chest);
                break;
            case { Status: ChestStatus.Opening } chest:
                router.GoTo(
                    RoutKeys.Alerts.unlockChestAlert,
                    routArgs: (RoutArgKeys.Alerts.UnlockChestAlert.chest, chest)
                );
                break;
            case { } when chests.Value.State.Chests.Exists(c => c.Status == ChestStatus.Opening):
                foreach (var other in places)
                    other.CancelAnimation();
                slot.ShowAnotherChestAlert();
                break;
            case { } chest:
                chests.Value.SetChestStatus(chest, ChestStatus.Opening);
                break;
        }
    }
}
