using R3;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Acts;

/// <summary>Steps through the acts, and begins the battle of the one that is shown. From the present one on they are locked.</summary>
public sealed class LocationContainer : Component
{
    readonly UIButton leftButton = null!;
    readonly UIButton rightButton = null!;
    readonly Node lockedLeft = null!;
    readonly Node lockedRight = null!;
    readonly Label locationTitle = null!;
    readonly Label locationName = null!;
    readonly BattleButtonView startButton = null!;
    readonly LazyInject<GameState> state = new();
    readonly LazyInject<BattleManager> manager = new();
    Action<int> onSelected = null!;
    int locationIndex;

    StorylineState Storyline => state.Value.ActivitiesState.Storyline;

    /// <param name="onSelected">Told of each act before it is shown, to choose its wave.</param>
    public void Init(Action<int> onSelected, CompositeDisposable disp)
    {
        this.onSelected = onSelected;
        locationIndex = Storyline.GetNextLocation();
        leftButton.OnClick.Subscribe(_ => Step(-1)).AddTo(disp);
        rightButton.OnClick.Subscribe(_ => Step(1)).AddTo(disp);
        startButton.OnClick.Subscribe(_ => Start()).AddTo(disp);
        UpdateInfo();
    }

    void Start()
    {
        if (Storyline.IsRehearsal(locationIndex))
            manager.Value.StartBattle(locationIndex);
        else
            WayToBattle.Go().Forget();
    }

    void Step(int by)
    {
        locationIndex = Math.Clamp(locationIndex + by, 0, Storyline.Locations.Length - 1);
        UpdateInfo();
        manager.Value.ResetLocation(locationIndex);
    }

    void UpdateInfo()
    {
        onSelected(locationIndex);
        locationTitle.Localize("HUB_ACT", data: $"{locationIndex + 1}");
        locationName.Localize(LocationsViewConfig.Get(Storyline.Locations[locationIndex].Data.ViewId).NameKey);
        leftButton.Interactable = locationIndex > 0;
        rightButton.Interactable = locationIndex < Storyline.Locations.Length - 1;
        (lockedLeft.Active, lockedRight.Active) = (
            !leftButton.Interactable,
            locationIndex >= Storyline.GetNextLocation()
        );
        UpdateStart();
    }

    /// <summary>Each wave pays something else.</summary>
    public void UpdateStart()
    {
        startButton.Interactable = !Storyline.IsToCome(locationIndex) && state.Value.SlotsState.IsFull;
        startButton.UpdateView(new(state.Value), locationIndex);
    }
}
