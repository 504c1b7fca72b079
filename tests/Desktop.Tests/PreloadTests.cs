using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests;

public sealed class PreloadTests : IDisposable
{
    readonly Visit visit = new();

    static IReadOnlyCollection<string> Loaded => Visit.Get<BattlePreloadManager>().Skeletons.LoadedIds;

    public void Dispose()
    {
        Assert.Empty(visit.Stage.Errors);
        visit.Dispose();
    }

    // only a game with a window plays it, and would go on without
    [Fact]
    public void The_rehearsal_reaches_the_end_screen_and_notes_what_there_is_to_bake()
    {
        var notes = new DrawingNotes();
        DressRehearsal.Play(visit, notes);

        Assert.True(visit.IsAt(RoutKeys.Battle.endBattle));
        Assert.NotEmpty(notes.Layers);
        var baking = notes.Bake(TimeSpan.MaxValue, () => Wait.NextFrame(), isSure: true);
        // other threads bake, and may be slower than the frames here
        visit.Stage.Until(() => baking.IsCompleted, 600);
        Assert.True(baking.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_battle_has_the_looks_of_all_who_may_come_on_and_lets_those_of_the_last_one_go()
    {
        visit.OpenHub();
        _ = new CardTable(visit, act: 3, wave: 5, "moth", "keg", "post", "guard");

        // a card, what it summons, who stands on the castle, the wave's boss, what lies on the lanes
        Assert.Superset(
            new HashSet<string> { "moth", "moth_kid", "gunner", "baron", "swamp", "fog" },
            Loaded.ToHashSet()
        );

        visit.Decide(BattleResult.Defeat);
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.State.SlotsState.HeroesSlots[0].Key = CardTable.IdOf("rime");
        visit.EnterBattle();

        Assert.Contains("rime", Loaded);
        Assert.DoesNotContain("moth", Loaded);
        Assert.DoesNotContain("moth_kid", Loaded);
    }

    [Fact]
    public void The_hub_foresees_every_look_of_the_next_battle()
    {
        visit.OpenHub();
        _ = new CardTable(visit, act: 3, wave: 5, "moth", "keg", "post", "guard");

        var (battle, skeletons) = (Visit.Get<BattleState>(), Visit.Get<BattlePreloadManager>().Skeletons);
        var deck = visit.State.SlotsState.HeroesSlots.ConvertAll(slot => slot.Key);
        var foreseen = battle.ForeseeUnits(battle.BattleInfo!.Location, deck).SelectMany(skeletons.GetSkeletonsData);

        Assert.Equal(Loaded.Order(), foreseen.Select(look => look.Id).Distinct().Order());
    }
}
