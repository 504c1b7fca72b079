using System.Text.Json.Nodes;
using Vendral.Game.App.State;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Tests.Meta;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.Game.Tests.App;

/// <summary>What the game knows of its player, over several starts.</summary>
public sealed class StateTests
{
    [Fact]
    public void Every_part_comes_back_as_it_was_saved()
    {
        var fresh = Play(null);
        var played = Play(null, PlayLong);
        var unchanged = played.Where(p => p.Value is JsonObject && Read(p.Value) == Read(fresh[p.Key]));
        Assert.Equal(["time"], unchanged.Select(p => p.Key));
        played["later"] = "of a newer version";

        var again = Play(played);

        Assert.Equal(Read(played), Read(again));
    }

    /// <summary>Changes all that can be kept of a game.</summary>
    internal static void PlayLong(GameState state)
    {
        var storyline = state.ActivitiesState.Storyline;
        for (var location = 0; location < 3; location++)
            storyline.SetPassedLocation(location, false);
        storyline.SetLocationState(3, 4);
        storyline.Locations[3].SetLastPassedWave(3);
        storyline.Locations[3].ShowedNewEnemies();
        (storyline.IsBattleGoing, storyline.BattleCount, storyline.Version) = (true, 70, "1.0.0");
        foreach (var category in state.MetaState.CategoriesInfo.Categories.Values)
            category.Upgrade(1);
        foreach (var property in state.MetaState.PropertiesInfo.Properties.Values)
            property.Upgrade(3);
        state.MetaState.OpenActionState.UpdateOrderOpens(state.MetaState.PropertiesInfo.GetOrderOpensKeysFromConfig());
        state.MetaState.BattleSpeedInfo.AddTimeValue(600);
        state.MetaState.BattleSpeedInfo.SetSpeedState(true);
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 123_456_789.25);
        state.CurrenciesState.SetCurrency(CurrencyType.Battle, 4);
        (state.MineState.SoftCurrent, state.MineState.AccumulatedTick) = (12.5f, 30);
        foreach (var card in state.HeroesState.HeroesAvailable)
        {
            state.HeroesState.AddCards(card.Key, 20);
            state.HeroesState.Upgrade(state.HeroesState.GetSaveData(card.Key)!, 5);
            state.BuildingsState.SetCards(card.Key, 7);
        }
        state.SlotsState.AddHeroInSlot(state.HeroesState.HeroesOpen[^1].Key, 3);
        state.BuildingsState.AddBuildingInSlot(2, state.BuildingsState.BuildingsOpen[^1].Key);
        state.OffersState.SetOfferViewed("hat");
        state.OffersState.InitTriggerSaveData(new CounterTriggerState("wins") { Counter = 3 });
        state.ObstaclesState.AddObstacle(ObstacleType.Ruins, 1, 3, 40.5f);
        state.ManaState.UpgradeLevel();
        (state.OfflineState.LastTick, state.OfflineState.TimeStartTick) = (5, 1000);
        state.ChestsState.Chests.Add(new(3, ChestStatus.Opening, false, 0) { StartOpenTime = 900 });
        state.TutorialState.Complete();
        state.QuestsState.InitQuests();
        state.PlayerState.Id = "7";
        state.PlayerState.Nick = "Финч \"|\"";
        state.PlayerState.UpdateScore(250.5);
        state.PlayerState.UpdateWeeklyScore(DateUtils.SecondsInDay * 20_000L);
        state.PlayerState.ActiveBadge = new("star", 2);
        state.PlayerState.UnlockedBadges.Add(new("star") { Level = 2 });
        state.PlayerState.Networks.Add(new("fb", "70"));
    }

    /// <summary>Starts the game with what was saved, and answers what is saved in the end.</summary>
    static JsonObject Play(JsonObject? saved, Action<GameState>? play = null)
    {
        GameCore.Persistence.SaveManager? saves = null;
        using var home = new Home(saves: () => saves = new(Section(saved), _ => { }));
        play?.Invoke(home.State);
        return saves!.ToJson()["save"]![0]!["data"]!.DeepClone().AsObject();
    }

    static JsonObject? Section(JsonObject? game) =>
        game == null ? null : new() { ["save"] = new JsonArray(new SaveData("r", game).ToJson()) };

    /// <summary>Protected numbers look different each time.</summary>
    static string Read(JsonNode? node) =>
        node switch
        {
            JsonObject o => $"{{{string.Join(", ", o.Select(m => $"{m.Key}: {Read(m.Value)}"))}}}",
            JsonArray a => $"[{string.Join(", ", a.Select(Read))}]",
            _ => PLong.TryParse(node.Scalar(), out var number) ? $"{number.Value}" : $"{node}",
        };
}
