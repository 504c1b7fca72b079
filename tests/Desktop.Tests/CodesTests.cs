using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Codes;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Persistence;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.CodesTour;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class CodesTests
{
    const string Finch = CardKeys.Finch;

    [Theory]
    [InlineData("curtainUp", "CURTAINUP", Hard, 25)]
    [InlineData(" FORTYPIES ", "FORTYPIES", Soft, 400)]
    [InlineData("vendral://redeem?code=BUCKET", "BUCKET", Keys, 6)]
    [InlineData("MITTENS", "ВАРЕЖКИ", Hard, 20)]
    [InlineData(" варежки ", "mittens", Hard, 20)]
    public void A_printed_code_pays_once(string code, string again, CurrencyType currency, int amount)
    {
        using var visit = InSettings();
        var before = Owned(currency);
        Enter(visit, code);
        Assert.Contains(visit.Texts("awardsRoot"), text => text.Contains($"{amount}"));
        Assert.Null(visit.Stage.Find("couponPanel"));

        foreach (var isOtherComputer in new[] { false, true })
        {
            // the backend knows a computer by a number in there
            if (isOtherComputer)
                Files.Delete("prefs.json");
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Click(visit, "settingsButton");
            Enter(visit, again);
            Assert.True(IsMarkedWrong(visit));
            Assert.Equal(before + amount, Owned(currency));
        }
    }

    [Theory]
    [InlineData("a b", false)]
    [InlineData("BACKSTAGE", true)]
    [InlineData("BROKEN", true)]
    public void A_wrong_code_changes_nothing_and_typing_clears_its_mark(string code, bool isSent)
    {
        using var visit = InSettings();
        StandIns.All["codes"]!["BROKEN"] = JsonNode.Parse(
            """{"action_data": {"currency": {"add": [{"id": 1, "value": 5}, {"id": 1, "value": "1.5"}]}}}"""
        );
        Enter(visit, code);
        Assert.Equal((true, 50), (IsMarkedWrong(visit), Owned(Hard)));
        Assert.Equal(isSent, visit.Server.Asked.Any(path => path.Contains("code/use")));
        visit.Stage.Click("couponPanel/inputField");
        visit.Stage.Type("x");
        Assert.False(IsMarkedWrong(visit));
    }

    [Fact]
    public void A_pasted_code_waits_out_a_silent_backend_and_can_be_sent_again()
    {
        using var visit = InSettings();
        Input.Clipboard = "a shopping list";
        Click(visit, "couponButton");
        Assert.Equal(("", false), (visit.Stage["couponPanel/inputField"].Need<Field>().Text, IsMarkedWrong(visit)));
        Input.Clipboard = "MITTENS";
        Click(visit, "couponPanel/bufferButton");
        visit.Server.Fail(ServerFault.Silent, "backend");

        Click(visit, "couponPanel/applyButton");
        Click(visit, "couponPanel/applyButton");
        visit.Stage.Until(() => IsMarkedWrong(visit), atMost: 2 * ServerLine.Patience + 1);
        Assert.Contains(visit.Texts("couponPanel"), text => text.StartsWith("No answer came."));
        visit.Server.Mend();
        Click(visit, "couponPanel/applyButton");

        Assert.Equal((70, 3), (Owned(Hard), visit.Server.Asked.Count(path => path.Contains("code/use"))));
    }

    [Fact]
    public void The_code_of_the_launch_link_is_sent_once()
    {
        using var visit = new Visit();
        DesktopAdapter.LaunchLink = "code=MITTENS";
        visit.OpenHub();
        visit.Pass(TimeSpan.FromMinutes(1));
        Assert.Equal(70, Owned(Hard));
        Assert.NotNull(visit.Stage.Find("bonusAlert"));
        Assert.Single(visit.Server.Asked, path => path.Contains("code/use"));
    }

    [Fact]
    public void What_a_launch_link_gives_does_not_cover_a_newcomers_first_battle()
    {
        using var visit = new Visit();
        DesktopAdapter.LaunchLink = "code=MITTENS";
        visit.Start();
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Stage.Run(2);
        Assert.Equal((70, null), (Owned(Hard), visit.Stage.Find("bonusAlert")));
    }

    [Fact]
    public void What_a_launch_link_gives_is_shown_after_the_battle_that_goes_on()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.EnterBattle();
        DesktopAdapter.LaunchLink = "code=MITTENS";
        VNGC.Features.Codes().Needed().OnResumeApplication();
        visit.Stage.Until(() => Owned(Hard) == 70);
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find("bonusAlert"));

        visit.Decide(BattleResult.Defeat);
        visit.Leave();
        visit.Stage.Until(() => visit.Stage.Find("bonusAlert") != null);
    }

    [Fact]
    public void A_code_that_needs_a_restart_survives_a_kill_and_is_carried_out_at_one_start()
    {
        using var visit = InSettings(Profiles.Everything);
        Enter(visit, "BACKSTAGE");
        Assert.Equal((100_000, true), (Owned(Soft), VNGC.Features.DebugMode()?.ModeEnabled));
        Click(visit, "bonusAlert/takeButton");
        Enter(visit, "UNDERSTUDY");
        visit.Pass(TimeSpan.FromMinutes(1));
        Assert.False(visit.State.ShopState.HasSubscription);

        // the backend client's own notes
        Files.Delete("trza");
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        var state = visit.State;
        Assert.Equal(2, state.ActivitiesState.Storyline.LastPassedLocation);
        Assert.Equal(5, state.HeroesState.GetSaveData(Finch)?.Level);
        Assert.Equal(2, state.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.damage)?.Level);
        Assert.Equal(1, state.MetaState.CategoriesInfo.Categories.Values.Sum(category => category.Level));
        Assert.True(state.ShopState.HasSubscription);
        Assert.Equal(2, ClanCore.Current.State.PlayerBadgesStorage?.FindBadgeById(PlayerBadgeIds.TotalMessages)?.Level);
        Assert.Equal(.02f, Visit.Get<ILabsUpgradeManager>().GetUnitPropertyUpgradePercent(UnitPropertyKeys.health));

        visit.Restart(TimeSpan.FromDays(8), isKilled: true);
        visit.WaitForGame();
        Assert.False(visit.State.ShopState.HasSubscription);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_save_that_a_code_sent_away_does_not_send_itself_again()
    {
        using var visit = InSettings(Profiles.Everything);
        Enter(visit, "PACKUP");
        Enter(visit, "UNPACK");
        Click(visit, "okButton");
        Click(visit, "acceptButton");
        Assert.True(visit.HasQuit);

        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(3);

        Assert.Single(visit.Server.Asked, path => path.Contains("state/save"));
    }

    /// <summary>From a server that gives this code to everyone who asks.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void A_code_that_is_asked_for_twice_at_once_pays_once(bool isForNextStart, bool isTyped)
    {
        using var visit = InSettings();
        AddCode("GLOVES", isForNextStart)["repeatable"] = true;
        var codes = VNGC.Features.Codes().Needed();
        DesktopAdapter.LaunchLink = "code=GLOVES";
        codes.OnResumeApplication();
        codes.OnResumeApplication();
        foreach (var text in isTyped ? ["gloves", "GLOVES"] : Array.Empty<string>())
            codes.TryRequestCode(text).Forget();
        visit.Stage.Run(1);
        Assert.Equal(isForNextStart && isTyped, visit.Stage.Find("bonusRestartAlert") != null);
        if (isForNextStart)
        {
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
        Assert.Equal((70, null), (Owned(Hard), DesktopAdapter.LaunchLink));
    }

    [Fact]
    public void A_code_typed_again_before_it_was_saved_is_not_lost_with_the_game()
    {
        using var visit = InSettings();
        VNGC.Features.Need<SaveFeature>().SaveManager.Needed().RegisterSaveBlocker(this);
        Enter(visit, "MITTENS");
        Click(visit, "bonusAlert/takeButton");
        Enter(visit, "MITTENS");
        Assert.Equal((70, true), (Owned(Hard), IsMarkedWrong(visit)));

        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        if (Owned(Hard) == 50)
        {
            Click(visit, "settingsButton");
            Enter(visit, "MITTENS");
        }
        Assert.Equal(70, Owned(Hard));
    }

    /// <summary>Killed so many frames after the click, or after the start that carries it out, he types the code again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wherever_the_game_is_killed_a_code_pays_exactly_once(bool isForNextStart)
    {
        using var visit = InSettings();
        foreach (var frames in new[] { 0, 1, 2, 3, 6 })
        {
            var (code, before) = ($"MITTEN{(char)('A' + frames)}", Owned(Hard));
            AddCode(code, isForNextStart);
            Click(visit, "couponButton");
            visit.Stage.Press(Key.A, control: true);
            visit.Stage.Type(code);
            visit.Stage.Click("applyButton");
            if (isForNextStart)
            {
                visit.Stage.Run(1);
                visit.Restart(isKilled: true);
                visit.Stage.Until(() => DInjector.HasRootWithTag("core") && DI.Get<Purchases>("core") != null);
                visit.Stage.Until(() => Owned(Hard) > before);
            }
            visit.Stage.Run(frames * Loop.Step);

            Kill();
            Enter(visit, code);
            Kill();
            Assert.Equal((frames, before + 20), (frames, Owned(Hard)));
        }
        Assert.Empty(visit.Errors);

        void Kill()
        {
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Click(visit, "settingsButton");
        }
    }

    /// <summary>It gives 20 crystals.</summary>
    static JsonNode AddCode(string code, bool isForNextStart) =>
        StandIns.All["codes"]![code] = new JsonObject
        {
            ["action_data"] = new JsonObject
            {
                ["restart"] = isForNextStart,
                ["currency"] = JsonNode.Parse("""{"add": [{"id": 1, "value": "20"}]}"""),
            },
        };

    static bool IsMarkedWrong(Visit visit) =>
        visit.Stage["couponPanel/errorInputView"].Need<GameCore.UI.Widgets.ErrorInputView>().IsError;

    static Visit InSettings(string? profile = null)
    {
        var visit = new Visit(profile: profile);
        visit.OpenHub();
        Click(visit, "settingsButton");
        return visit;
    }
}
