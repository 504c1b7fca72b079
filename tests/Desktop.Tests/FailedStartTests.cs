using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Tests;

/// <summary>A step of the start that fails is told, and the player's press repeats just that step.</summary>
public sealed class FailedStartTests : IDisposable
{
    readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("config/features/game_server.json", StartUpStep.Configuration)]
    [InlineData("balance/arena_defaults.json", StartUpStep.InitGame)]
    [InlineData("balance/main_config.json", StartUpStep.InitGame)]
    [InlineData("views/Game.xml", StartUpStep.Launch)]
    [InlineData("ui/hub/HubBattlePage.xml", StartUpStep.Launch)]
    public void A_broken_file_holds_the_start_until_it_is_mended(string name, StartUpStep step)
    {
        var file = Path.Combine(CopyContent(), name);
        var whole = File.ReadAllText(file);
        File.WriteAllText(file, whole[..(whole.Length / 2)]);
        using var visit = new Visit(content: folder);

        Recover(visit, step, () => File.WriteAllText(file, whole));

        Assert.Contains(visit.Stage.Errors, error => error.Contains(Path.GetFileName(name)));
    }

    [Theory]
    [InlineData("localization_defaults.json", "{ \"enable_lang")]
    [InlineData("app_tracking_defaults.json", "{\n\"enabled\": [] }")]
    [InlineData("split_testing.json", "[]")]
    public void A_broken_file_of_parameters_is_told_of_and_holds_nothing(string name, string text)
    {
        File.WriteAllText(Path.Combine(CopyContent(), "params", name), text);
        using var visit = new Visit(content: folder);

        visit.OpenHub();

        Assert.Contains(visit.Stage.Errors, error => error.Contains(name));
        List<Fault> faults = [];
        FeaturesCheck.Run(faults.Add);
        Assert.EndsWith(name, Assert.Single(faults).File);
    }

    [Fact]
    public void A_misspelt_key_of_parameters_is_told_of_at_any_depth()
    {
        var file = Path.Combine(CopyContent(), "params/roulette_defaults.json");
        File.WriteAllText(file, File.ReadAllText(file).Replace("hard_roll_price", "hard_rol_price"));
        using var visit = new Visit(content: folder);

        List<Fault> faults = [];
        FeaturesCheck.Run(faults.Add);
        Assert.Equal(
            "params/roulette_defaults.json:17: nothing reads \"roulette_list[0].hard_rol_price\"",
            Assert.Single(faults).ToString()
        );
    }

    [Fact]
    public void A_feature_without_one_that_it_needs_is_told_of_at_the_start_and_by_the_check()
    {
        var file = Path.Combine(CopyContent(), "config/features/app_update.json");
        File.WriteAllText(file, """{ "$kind": "AppUpdateFeatureConfig", "enabled": true }""");
        using var visit = new Visit(content: folder);

        visit.Start();
        visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null);

        Assert.Contains(visit.Stage.Errors, error => error.Contains("AppUpdate Feature"));
        List<Fault> faults = [];
        FeaturesCheck.Run(faults.Add);
        Assert.Contains(faults, fault => $"{fault}".Contains("AppUpdate Feature cannot start without Rewards"));
    }

    [Fact]
    public void Without_room_for_the_save_the_game_waits_for_it()
    {
        folder.Block("room.new");
        using var visit = new Visit(user: folder);

        Recover(visit, StartUpStep.Storage, () => folder.Unblock("room.new"));
    }

    [Fact]
    public void Who_does_not_try_an_end_screen_again_that_cannot_open_is_in_the_hub()
    {
        File.Delete(Path.Combine(CopyContent(), "ui/battle/EndBattle.xml"));
        using var visit = new Visit(content: folder);
        visit.OpenHub();
        visit.EnterBattle();

        Visit.Get<BattleController>().SetBattleResult(BattleResult.Defeat);
        foreach (var answer in new[] { "okButton", "cancelButton" })
        {
            visit.Stage.Until(() => visit.Stage.Find(answer) != null);
            visit.Stage.Run(1);
            visit.Stage.Click(answer);
        }

        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.EnterBattle();
    }

    [Theory]
    [InlineData(StartUpStep.Services)]
    [InlineData(StartUpStep.Tracking)]
    public void The_game_does_without_a_step_that_it_does_not_need(StartUpStep step)
    {
        using var visit = new Visit();
        AppController.FailOnce(step);

        visit.OpenHub();

        Assert.Null(visit.Stage.Find("acceptButton"));
    }

    [Fact]
    public void A_trial_changes_the_balance_where_its_patch_fits()
    {
        File.WriteAllText(
            Path.Combine(CopyContent(), "params/split_testing.json"),
            """
            {
              "exp_1": "fewer slots",
              "grp_1": "b",
              "chests_config_patch": [{ "op": "replace", "path": "/slots_count", "value": 2 }],
              "mana_config_patch": [{ "op": "remove", "path": "/mana_upgrade" }, { "op": "remove", "path": "/nothing" }],
              "wave_config_patch": [{ "op": "replace", "path": "/locations", "value": [] }],
              "slots_config_patch": [{ "op": "replace", "path": "/count_slots", "value": "many" }],
              "upgrade_heroes_config_patch": [{
                "op": "copy",
                "from": "/upgrade_heroes/0/stats_values/flat_stat_changes/0/stats/0",
                "path": "/upgrade_heroes/0/stats_values/flat_stat_changes/0/stats/-"
              }],
              "offers_patch": [{ "op": "replace", "path": "/iaps/1/id", "value": 201 }]
            }
            """
        );
        using var visit = new Visit(content: folder);

        visit.OpenHub();

        Assert.Equal(2, Visit.Get<ChestsConfig>().ChestsCount);
        Assert.NotEmpty(Visit.Get<ManaConfig>().ManaUpgradeLevels);
        Assert.Equal(8, Visit.Get<SlotsConfig>().CountSlot);
        Assert.Contains(visit.Stage.Lines, line => line.Text.Contains("the id 201 stands twice"));
    }

    /// <summary>The player presses once in vain, and once after the fault is gone.</summary>
    static void Recover(Visit visit, StartUpStep step, Action mend)
    {
        var stage = visit.Stage;
        visit.Start(state => state.TutorialState.Complete());
        for (var attempt = 1; attempt <= 2; attempt++)
        {
            stage.Until(() => stage.Errors.Count(e => e.Contains($"Error in {Teller(step)}")) == attempt);
            stage.Run(1);
            if (attempt == 2)
                mend();
            stage.Click("acceptButton");
        }
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        stage.Run(1);

        Assert.Null(stage.Find("acceptButton"));
        var others = stage.Lines.Where(l => l.Text.StartsWith("Start: ") && l.Text != $"Start: {step}");
        Assert.Equal(Enum.GetValues<StartUpStep>().Length - 1, others.Count());
        Assert.Distinct(stage.Lines.Where(l => l.Text == "Initialized").Select(l => l.Tag));
        visit.EnterBattle();

        static string Teller(StartUpStep step) => step == StartUpStep.Features ? "IntializyAsync" : $"{step}";
    }

    string CopyContent()
    {
        var shipped = new FileStore(new Setup().Content);
        foreach (var name in shipped.List())
        {
            var copy = Path.Combine(folder, name);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(shipped.Full(name), copy);
        }
        return folder;
    }
}
