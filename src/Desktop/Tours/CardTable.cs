using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.UI.Battle;
using Vendral.GameCore.Features;
using BattleClock = Vendral.Game.Battle.Systems.BattleTimer;
using ManaPool = Vendral.Game.Battle.Components.Gauge<Vendral.Game.Battle.Components.ManaPoolRule>;

namespace Vendral.Desktop.Tours;

/// <summary>Leads from the hub into a battle with chosen cards, and makes the moves of a player's hand in it.</summary>
sealed class CardTable
{
    readonly Stage stage;

    /// <summary>For the battle that goes on.</summary>
    public CardTable(Visit visit) => stage = visit.Stage;

    /// <param name="act">Counted from 1, as is the wave.</param>
    /// <param name="deck">By the names of their files. Of four, each is in the first hand.</param>
    public CardTable(Visit visit, int act, int wave, params string[] deck)
        : this(visit)
    {
        var (storyline, slots) = (visit.State.ActivitiesState.Storyline, visit.State.SlotsState.HeroesSlots);
        for (var before = 0; before < act - 1; before++)
            storyline.SetPassedLocation(before, false);
        storyline.SetLocationState(act - 1, wave - 1);
        slots.RemoveRange(deck.Length, slots.Count - deck.Length);
        foreach (var (slot, name) in slots.Zip(deck))
            slot.Key = IdOf(name);
        visit.EnterBattle();
    }

    public static World World => Visit.Get<IGameController>().World;

    public IEnumerable<SpawnBuildingController> Hand =>
        stage["spawnBuildingsContainer"].Below<SpawnBuildingController>();

    public float Mana
    {
        get => Pool.CurrentValue;
        set => Pool.SetValue(value);
    }

    public ref BattleClock Clock => ref World.Having<BattleClock>().First().Get<BattleClock>();

    static float Middle => Visit.Get<LocationsController>().CurrentLocation.Ground.Bounds.Centre.X;

    static ref ManaPool Pool => ref World.Having<ManaPool>().First(pool => pool.Has<PlayerTag>()).Get<ManaPool>();

    public static string IdOf(string name) =>
        Visit
            .Get<IConfigsProvider>()
            .GetConfig<BlueprintsConfig>()
            .Needed()
            .InGameUnits.First(unit => unit.GetComponent<SkeletonAssetComponent>()?.Data.Id == name)
            .Id;

    /// <summary>Where a point of the world is seen.</summary>
    public static Vector2 OnScreen(Vector2 point) => Visit.Get<CamerasController>().WorldToScreenPoint(point);

    public Vector2 OnLane(float x, int line) =>
        OnScreen(new(x, Visit.Get<LocationsController>().Lines[line].Node.World.Y));

    public Vector2 PlaceOf(string card) => SlotOf(card).Node.WorldRect.Centre;

    public void Tap(string card) => stage.ClickAt(PlaceOf(card));

    /// <param name="left">The share of their health that his castles keep.</param>
    public void HurtOpponent(float left)
    {
        foreach (var castle in World.Having<MainEnemyCastleTag>())
        {
            ref var health = ref castle.Get<Gauge<HealthRule>>();
            health.SetValue(health.TotalValue * left);
        }
    }

    /// <summary>Drags a card to a place of the screen and holds it there.</summary>
    public void Hold(string card, Vector2 over) => Hold(SlotOf(card), over);

    public void Hold(SpawnBuildingController slot, Vector2 over)
    {
        Input.Feed(new InputEvent.Pressed(slot.Node.WorldRect.Centre));
        Input.Feed(new InputEvent.Moved(over));
        Loop.Frame();
    }

    public void Release()
    {
        Input.Feed(new InputEvent.Released(Input.Pointer));
        Loop.Frame();
    }

    /// <summary>Drags the card that somebody would play now to where he wants it.</summary>
    public void PlayAs(TrialPlayer player)
    {
        if (
            player.Choose(stage["spawnBuildingsContainer"].Need<SpawnBuildingsContainer>().Hand)
            is not var (slot, line, place)
        )
            return;
        Hold(Hand.ElementAt(slot), OnLane(place == default ? Middle : place.X, line));
        Release();
    }

    public SpawnBuildingController SlotOf(string card) => Hand.First(slot => slot.Data.Id == IdOf(card));
}
