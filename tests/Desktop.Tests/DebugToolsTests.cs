using R3;
using Vendral.Clans.Kit;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.Game.Quests;
using Vendral.Game.UI;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DebugMode;
using static Vendral.Desktop.Tests.Fight;

namespace Vendral.Desktop.Tests;

public sealed class DebugToolsTests
{
    [Fact]
    public void Keys_open_hide_show_and_close_the_clans_for_developers_alone()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        ActsTour.OpenHub(visit);
        Assert.Equal((false, false), After(Key.C));
        VNGC.Features.DebugMode().Needed().ActivateDebugMode();

        (Key Pressed, bool IsOpen, bool IsInSight)[] steps =
        [
            (Key.C, true, true),
            (Key.C, true, false),
            (Key.C, true, true),
            (Key.X, false, false),
        ];
        Assert.All(steps, step => Assert.Equal((step.IsOpen, step.IsInSight), After(step.Pressed)));

        (bool IsOpen, bool IsInSight) After(Key key)
        {
            visit.Stage.Press(key);
            visit.Stage.Run(.7f);
            var clans = ClanPanelsController.Current;
            return (clans.IsShowed, clans.HasPanelInSight);
        }
    }

    [Fact]
    public void Every_button_does_what_it_says()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        ActsTour.OpenHub(visit);
        DebugTour.Enter(visit);
        var (stage, state) = (visit.Stage, visit.State);
        var (heroes, towers, storyline) = (state.HeroesState, state.BuildingsState, state.ActivitiesState.Storyline);
        var stranger = heroes.HeroesAvailable.FindIndex(hero => heroes.GetSaveData(hero.Key) == null);
        stage["heroesTool/dropdown"].Need<Choice>().Value = stranger;
        stage["goldTool/locationDropdown"].Need<Choice>().Value = 1;
        var (told, resets, gold) = ("", 0, Owned(CurrencyType.Soft));
        using var renewed = Visit.Get<QuestsManager>().OnResetQuests.Subscribe(_ => resets++);
        Visit.Get<QuestsManager>().Executed += (key, args) => told = $"{key}{string.Concat(args)}";
        Func<bool> Told(EventKey key, object? args = null) => () => told == $"{key}{args}";
        Func<bool> Icon(string id) => () => stage["iconTool/icon"].Need<Image>().Sprite?.Name.Contains(id) == true;
        var loot = EventArgsKeys.TakeBattleCurrency.currencyValue;
        (string Button, string? Typed, Func<bool> IsDone)[] table =
        [
            ("currencyTool/button", "70", () => Owned(CurrencyType.Soft) == gold + 70),
            ("currencyTool/setButton", "5", () => Owned(CurrencyType.Soft) == 5),
            ("currencyTool/setButton", "99999999999", () => Owned(CurrencyType.Soft) == 5),
            ("currencyTool/keysBoxButton", "3", () => state.ShopState.KeysBoxInfo.Count.Value == 3),
            ("locationTool/button", "3", () => storyline.LastPassedLocation == 3),
            ("locationTool/button", "2", () => storyline.LastPassedLocation == 3),
            ("chestsTool/getButton", null, () => state.ChestsState.Chests.Count == 4),
            ("heroesTool/button", null, () => heroes.GetSaveData(heroes.HeroesAvailable[stranger].Key) != null),
            ("upgradesTool/button", "7", () => state.MetaState.PropertiesInfo.Properties.Values.Any(p => p.Level == 7)),
            (
                "allHeroesButton",
                null,
                () =>
                    (heroes.HeroesOpen.Count, towers.BuildingsOpen.Count)
                    == (heroes.HeroesAvailable.Count, towers.BuildingsAvailable.Count)
            ),
            (
                "cardsButton",
                null,
                () =>
                    heroes.HeroesOpen.All(h => h.CardsCount >= 100)
                    && towers.BuildingsOpen.All(t => t.CardsCount >= 100)
            ),
            ("questsTool/showButton", null, () => stage.Find("addTimeButton") != null),
            ("resetAllQuestButton", null, () => resets > 0),
            ("addTimeButton", null, Told(EventKeys.updateTotalTime, (EventArgsKeys.UpdateTotalTime.value, 3600))),
            ("sendEndBattleButton", null, Told(EventKeys.endBattle)),
            ("sendKillEnemyButton", null, Told(EventKeys.killEnemy, (EventArgsKeys.KillEnemy.isBoss, false))),
            ("sendKillBossButton", null, Told(EventKeys.killEnemy, (EventArgsKeys.KillEnemy.isBoss, true))),
            ("sendUpgradeAnyLabButton", null, Told(EventKeys.labUpgradeProperty)),
            ("sendTakeSoftBattleButton", null, Told(EventKeys.takeBattleCurrency, (loot, CurrencyType.Soft, 100))),
            ("sendTakeBattleBattleButton", null, Told(EventKeys.takeBattleCurrency, (loot, CurrencyType.Battle, 100))),
            ("sendUpgradeAnyHeroButton", null, Told(EventKeys.upgradeHero, (EventArgsKeys.UpgradeHero.level, 2))),
            ("sendUpgradeAnyHeroButton", null, Told(EventKeys.upgradeHero, (EventArgsKeys.UpgradeHero.level, 3))),
            ("questsTool/closeButton", null, () => stage.Find("addTimeButton") == null),
            (
                "fullInfoCopy",
                null,
                () => Sheet().Count == storyline.Locations.Length && Sheet().All(line => line.Length == 4)
            ),
            ("calculateButton", null, () => stage["resultText"].Need<Label>().Text == $"Result = {Sheet()[1][1]}"),
            ("iconTool/button", "ember", Icon("ember")),
            ("iconTool/button", "../nobody", Icon("ember")),
            ("iconTool/defaultButton", null, Icon("guard")),
            ("copyNotifications", null, () => Visit.Get<NotificationsManager>().CopyNotificationsInBuffer),
            ("passTool/openBattlePassButton", "1", () => stage.Find("skipButton") == null),
            ("passTool/openBattlePassButton", "101", () => stage.Find("skipButton") != null),
        ];
        Assert.Contains("generous_house", stage["experimentsTool/nameText"].Need<Label>().Text);
        foreach (var (button, typed, isDone) in table)
        {
            if (typed != null)
                stage[button].Parent.Needed().Below<Field>().Single().Text = typed;
            DebugTour.Press(visit, button);
            Assert.True(isDone(), $"{button} {typed}");
        }
        Assert.Empty(visit.Errors);

        static List<string[]> Sheet() => [.. Input.Clipboard.Needed().Split('\n').Select(line => line.Split(','))];
    }

    [Fact]
    public void In_a_battle_iron_can_be_set_and_Q_wipes_the_game_only_after_a_yes()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        ActsTour.OpenHub(visit);
        var stage = visit.Stage;
        VNGC.Features.DebugMode().Needed().ActivateDebugMode();
        VNGC.Features.DebugMode().Needed().DebugConsoleEnabled = false;
        Visit.Get<BattleManager>().StartBattle(2);
        visit.WaitFor(RoutKeys.Battle.main);
        stage.Press(Key.Escape);
        Click("debugButton");
        stage.Run(.5f);
        stage["dropdown"].Need<Choice>().Value = UiConfig
            .Current.CurrenciesConfig.Currencies.ToList()
            .FindIndex(c => c.Type == CurrencyType.Battle);
        stage["inputField"].Need<Field>().Text = "7";
        Click("setButton");
        Assert.Equal(7, Visit.Get<BattleCurrencyManager>().GetCurrency(CurrencyType.Battle).Value);

        stage.Press(Key.Q);
        Click("cancelButton");
        stage.Run(.5f);
        Assert.False(visit.HasQuit);
        stage.Press(Key.Q);
        Click("okButton");
        visit.Restart();
        visit.WaitFor(RoutKeys.Battle.main);
        Assert.Equal(
            (-1, 0),
            (visit.State.ActivitiesState.Storyline.LastPassedLocation, visit.State.ChestsState.Chests.Count)
        );
        Assert.Empty(visit.Errors);

        void Click(string path)
        {
            stage.Run(.5f);
            stage.Click(path);
        }
    }
}
