/*
 * Drives the save layer through one running visit: typed reads of what was loaded, the list of
 * saveables, unloading and the backup copy. The steps share one manager, so the unload comes after
 * the reads that need its data.
 */
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Persistence;

namespace Vendral.Desktop.Tests;

public sealed class SaveToolsTests
{
    [Fact]
    public void What_was_loaded_can_be_read_and_dropped_and_the_copy_broken()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        var game = (Game.State.SaveManager)Visit.Get<ISaveManager>();
        Assert.NotEmpty(game.GetSaveData<JsonObject>(visit.State.HeroesState.Key, []));
        // An object is stored under this key, so asking for an array yields the empty fallback.
        Assert.Empty(game.GetSaveData<JsonArray>(visit.State.HeroesState.Key, []));

        var feature = VNGC.Features.Need<SaveFeature>();
        var manager = (GameCore.Persistence.SaveManager)feature.SaveManager!;
        // The same saveable handed over twice is written once.
        manager.SetSaveables([game, game]);
        Assert.Single(manager.ToJson()["save"]!.AsArray());
        Assert.NotNull(manager.GetSaveDataByKey("r"));
        manager.Unload();
        Assert.Null(manager.GetSaveDataByKey("r"));

        feature.BreakBackupSave(new([1, 2, 3]));
        Assert.Equal([1, 2, 3], Files.Read(LocalSaveStorage.LastValidatedName));
    }
}
