/*
 * Drives the player's own profile through a running game: registration, paid and free edits,
 * lookups of other players and the top list. A test opens the hub of a Visit, works the panels or
 * calls PlayerManager and the connection directly, then compares the client's state with what the
 * server holds. Server.Fail breaks the server's answers until Mend, so the place of those two
 * calls around a step decides what the step meets. The static properties look their features up at
 * each read and so stay usable after a restart. Dispose turns errors gathered by the visit into a
 * failure.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests;

/// <summary>The player's account from his registration on, against the server inside the program.</summary>
public sealed class ProfileTests : IDisposable
{
    /// <summary>
    /// Markup, a letter beyond ASCII, quotes and a placeholder must come back from the server
    /// unchanged. The name has 15 characters, so typing "more" after it also shows that the field
    /// cuts off what goes beyond 15.
    /// </summary>
    const string OddName = "<b>Щ');--{0}&=%";

    /// <summary>
    /// Not readonly, because the test of a paid change disposes this visit and puts one with
    /// another profile in its place.
    /// </summary>
    Visit visit = new();

    Stage Stage => visit.Stage;
    static PlayerCore Core => VNGC.Features.PlayerCore();
    static ServerConnection Connection => VNGC.Features.Need<GameServerFeature>().Connection;
    static double Crystals => Visit.Get<MetaCurrencyManager>().GetCurrency(CurrencyType.Hard);
    /// <summary>
    /// Asks the server by way of the cache, so a nickname changed in the local state alone does not
    /// pass for a saved one.
    /// </summary>
    string NameOnServer => Await(Core.ProfileCache.GetCurrentServerPlayerAsync()).Result.Needed().Nickname;
    string TypedName => Stage["nameError/inputField"].Need<Field>().Text;

    public void Dispose()
    {
        // The errors are copied and the visit is closed before the assertion, so a failing check
        // does not leave the visit open.
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void One_click_registers_and_a_killed_game_does_not_ask_again()
    {
        visit.OpenHub(isRegistered: false);
        Step(visit, "startBattleButton");
        var offered = TypedName;
        Step(visit, "saveButton");
        Assert.Equal(offered, NameOnServer);

        visit.Restart(isKilled: true);
        visit.WaitForGame();

        Assert.Equal((true, offered), (Core.Registered, visit.State.PlayerState.Nick));
        // For a registered player the task is complete as soon as it is returned, without a frame
        // being run.
        Assert.True(Visit.Get<PlayerManager>().RequestRegistration().IsCompleted);
    }

    [Fact]
    public void Declining_ends_the_wait_once_but_not_while_the_panel_rises_or_the_server_is_asked()
    {
        visit.OpenHub(isRegistered: false);
        var asking = Visit.Get<PlayerManager>().RequestRegistration();
        // After .05 seconds the panel is still rising, so neither press of Escape may end the
        // wait.
        Stage.Run(.05f);
        Stage.Press(Key.Escape);
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        // A silent server keeps the save request open, and closing the panel meanwhile must leave
        // the wait pending too.
        visit.Server.Fail(ServerFault.Silent);
        Step(visit, "saveButton");
        Step(visit, "registration/closeButton");
        Assert.False(asking.IsCompleted);

        // Runs 3 seconds past twice the line's patience, so the unanswered request has been given
        // up before the panel is closed. The Escape after the click tries to decline a second
        // time.
        Stage.Run(2 * ServerLine.Patience + 3);
        Stage.Click("registration/closeButton");
        Stage.Press(Key.Escape);

        Assert.Equal((true, false), (asking.IsCompleted, Core.Registered));
    }

    [Theory]
    [InlineData(nameof(ServerFault.Unreachable), true)]
    [InlineData(nameof(ServerFault.AnswerLost), false)]
    [InlineData(nameof(ServerFault.Refusing), false)]
    [InlineData(nameof(ServerFault.Garbled), false)]
    [InlineData(nameof(ServerFault.Nonsense), false)]
    [InlineData(nameof(ServerFault.Nonsense), true)]
    public void A_bad_server_costs_a_toast_and_a_second_try(string fault, bool fromTheStart)
    {
        void Fail() => visit.Server.Fail(Enum.Parse<ServerFault>(fault));
        // With fromTheStart the fault already holds while the hub opens; without it the hub opens
        // against a working server and the fault begins just before registration.
        if (fromTheStart)
            Fail();
        visit.OpenHub(isRegistered: false);
        Fail();
        Visit.Get<PlayerManager>().RequestRegistration();
        Stage.Run(.5f);
        TypeName(visit, OddName + "more");

        Stage.Click("saveButton");
        Stage.Until(() => IsShown(VNGC.Localization.Get("CLANS_NOTIF_ERROR_CREATE_PLAYER")), 12, "The toast");
        // A failed try leaves the nick empty but keeps the typed name, which is why the second
        // save below needs no typing.
        Assert.Equal((false, "", OddName), (Core.Registered, visit.State.PlayerState.Nick, TypedName));
        visit.Server.Mend();
        Stage.Run(.3f);
        Step(visit, "saveButton");

        Assert.Equal((true, OddName), (Core.Registered, NameOnServer));
        Assert.Equal(OddName, Stage["playerContainer/nickname"].Need<Label>().Text);
    }

    /// <summary>
    /// "Bo" is one letter short, and "  B   " has six characters but one letter once the spaces are
    /// trimmed. The current nickname is no change, and "Bob" just reaches three.
    /// </summary>
    [Theory]
    [InlineData("Bo", false)]
    [InlineData("  B   ", false)]
    [InlineData(Visit.Nickname, false)]
    [InlineData("Bob", true)]
    public void Only_another_name_of_three_letters_can_be_saved(string name, bool canSave)
    {
        visit.OpenHub();
        OpenEdit(visit);
        // Another valid name goes in first, so that retyping the current nickname is a real edit
        // of the field and the button has to react to it.
        TypeName(visit, "Somebody");
        TypeName(visit, name);

        Assert.Equal(canSave, Stage["submitButton"].Need<Button>().Interactable);
    }

    [Fact]
    public void A_change_is_paid_once_and_only_when_it_was_confirmed_and_the_server_took_it()
    {
        visit.Dispose();
        visit = new(profile: Profiles.Everything);
        visit.OpenHub();
        var before = Crystals;
        OpenEdit(visit);
        TypeName(visit, "Madam Moth");

        Step(visit, "submitButton");
        Step(visit, "alertsRoot/cancelButton");
        // The fault is limited to the update command; other requests are still answered.
        visit.Server.Fail(ServerFault.Refusing, "game/player/update");
        Step(visit, "submitButton");
        Step(visit, "alertsRoot/okButton");
        Assert.Equal((before, Visit.Nickname, "Madam Moth"), (Crystals, visit.State.PlayerState.Nick, TypedName));
        visit.Server.Mend();
        Step(visit, "submitButton");
        Step(visit, "alertsRoot/okButton");
        // Killing the game shows that the payment of 10 crystals and the new name were stored
        // together with the change, not on an orderly exit.
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal((before - 10, "Madam Moth", "Madam Moth"), (Crystals, visit.State.PlayerState.Nick, NameOnServer));
    }

    [Fact]
    public void Without_the_crystals_nothing_is_sent_and_the_form_stays_as_it_was_set()
    {
        visit.OpenHub();
        // Leaves 9 crystals, one less than the change costs.
        Assert.True(
            Visit.Get<Purchases>().TryBuy(new(new(CurrencyType.Hard, Crystals - 9), "all but nine", () => { }))
        );
        OpenEdit(visit);
        TypeName(visit, "Madam Moth");
        var before = Count("game/player/update");

        Step(visit, "submitButton");
        // The missing crystals may have led to another page; Escape then returns to the form,
        // which must still hold the typed name.
        if (!visit.IsAt(RoutKeys.Hub.hubBattlePage))
            Stage.Press(Key.Escape);
        Stage.Run(1);

        Assert.Equal((9, before, "Madam Moth"), (Crystals, Count("game/player/update"), TypedName));
        Assert.True(Players.Reach.Hits(Stage["submitButton"]));
    }

    [Theory]
    [InlineData("Bo", "", 1)]
    [InlineData("Sixteen letters!", "", 1)]
    [InlineData("Impostor", "0", ServerConnection.UnknownPlayer)]
    public void The_server_refuses_a_name_of_the_wrong_length_and_a_wrong_key(string nick, string keyEnd, long code)
    {
        visit.OpenHub();
        var player = visit.State.PlayerState;
        // A separate player object goes straight to the connection, past the form's own checks and
        // without touching the game's state. "Sixteen letters!" is one character over the limit of
        // 15, and a "0" at the end makes the key a wrong one.
        var sent = new LocalPlayer
        {
            Id = player.Id,
            PrivateKey = player.PrivateKey + keyEnd,
            Nick = nick,
        };

        Assert.Equal(code, Await(Connection.UpdatePlayer(sent, "", "", 0)).ErrorCode);
        Assert.Equal(Visit.Nickname, NameOnServer);
    }

    [Fact]
    public void A_block_of_the_template_is_changed_for_nothing_with_the_request_and_put_back_after_a_failure()
    {
        visit.OpenHub();
        var (player, before) = (visit.State.PlayerState, Crystals);
        VNGC.Features.Need<ScreensFeature>()
            .CoreScreensSystem.OpenFragment(ShownFlag.Set, pages => pages.Show<PlayerEditFragment>());
        // The block is added after the fragment has opened and has to be picked up from within the
        // container.
        new Node("badges", Stage["badgesContainer"]).Add<CrownPicker>();
        Stage.Run(.5f);

        visit.Server.Fail(ServerFault.Garbled);
        Step(visit, "submitButton");
        // Null again because the failed request led to Revert; the second submit then applies the
        // badge anew.
        Assert.Null(player.ActiveBadge);
        visit.Server.Mend();
        Step(visit, "submitButton");

        var seen = Await(Core.ProfileCache.GetCurrentServerPlayerAsync()).Result.Needed();
        Assert.Equal((new ActiveBadge("crown", 2), before), (seen.ActiveBadge, Crystals));
    }

    [Fact]
    public void A_player_whom_the_server_has_forgotten_is_created_anew_once_and_keeps_his_id_until_then()
    {
        visit.OpenHub();
        var (manager, player) = (Visit.Get<PlayerManager>(), visit.State.PlayerState);
        player.Id = "9999";
        visit.Server.Fail(ServerFault.Nonsense, "game/player/create");
        Assert.False(Await(manager.UpdatePlayer()).Success);
        Assert.Equal("9999", player.Id);
        visit.Server.Mend();
        // Counted after the failed creation, so the difference below belongs to the two parallel
        // updates: both succeed, yet they share one creation.
        var before = Count("game/player/create");

        var results = Await(Task.WhenAll(manager.UpdatePlayer(), manager.UpdatePlayer()));

        Assert.All(results, result => Assert.True(result.Success));
        Assert.Equal((before + 1, Visit.Nickname), (Count("game/player/create"), NameOnServer));
    }

    [Fact]
    public void A_profile_is_asked_for_again_after_ten_minutes_and_filled_in_place()
    {
        visit.OpenHub();
        var (cache, before) = (Core.ProfileCache, Count("game/player/getByIds"));
        // Both objects are handed out before anything is loaded. The load must fill these same
        // instances, and the id that the server does not know keeps the default values.
        var (rival, nobody) = (cache.GetCachedPlayer("7"), cache.GetCachedPlayer("nobody"));

        Assert.True(Await(cache.LoadPlayersAsync(["7", "nobody", cache.LocalPlayer.Id])).Success);
        Assert.Equal(("Silent Juggler", new PredefinedIcon(13)), (rival.Nickname, rival.Icon));
        Assert.Equal(("", -1, PredefinedIcon.DefaultIcon), (nobody.Nickname, nobody.RegisterDate, nobody.Icon));
        visit.Pass(TimeSpan.FromSeconds(590));
        Assert.Same(rival, Await(cache.GetPlayerAsync("7")).Result);
        Assert.Equal(before + 1, Count("game/player/getByIds"));
        // 590 + 12 = 602 seconds, just past the 600 for which a loaded profile is used without
        // asking again.
        visit.Pass(TimeSpan.FromSeconds(12));
        Await(cache.GetPlayerAsync("7"));
        Assert.Equal(before + 2, Count("game/player/getByIds"));
    }

    /// <summary>
    /// The score goes to 1000 on one day and to 9000.5 on the next. The daily gain is 9000.5 - 1000
    /// = 8000.5, while the weekly 8900.5 means that the week counts from 100.
    /// </summary>
    [Theory]
    [InlineData("all_time", 9000.5)]
    [InlineData("weekly", 8900.5)]
    [InlineData("daily", 8000.5)]
    public void The_top_counts_what_was_gained_in_its_period(string period, double score)
    {
        visit.OpenHub();
        var player = visit.State.PlayerState;
        foreach (var reached in new[] { 1000, 9000.5 })
        {
            visit.Pass(TimeSpan.FromDays(1));
            player.Score = reached;
            Assert.True(Await(Visit.Get<PlayerManager>().UpdatePlayer()).Success);
        }
        UserTopResponse Top(int page, string? country = null) =>
            Await(Connection.GetUsersTop(player.Id, player.PrivateKey, page, period, country)).Result.Needed();

        // Page -1 brings the player's own place with an empty list. Pages hold 20 entries, so page
        // 2 covers places 21 to 40.
        Assert.Equal(new(player.Id, 1, score), Top(-1).LocalUserInfo);
        Assert.Empty(Top(-1).PlayersList);
        Assert.Equal(Enumerable.Range(21, 20), Top(2).PlayersList.Select(entry => (int)entry.Place));
        Assert.Empty(Top(9).PlayersList);
        Assert.Equal(0, Top(1, "jp").LocalUserInfo?.Place);
    }

    int Count(string command) => visit.Server.Asked.Count(asked => asked == command);

    static bool IsShown(string text) =>
        Scenes.All.SelectMany(scene => scene.Below<Label>()).Any(label => label.Text == text);

    /// <summary>
    /// Runs the stage until the task is done, since the work may need frames to finish; reading
    /// Result first would block the thread that runs them. A failed task throws here.
    /// </summary>
    T Await<T>(Task<T> work)
    {
        Stage.Until(() => work.IsCompleted);
        return work.Result;
    }

    /// <summary>
    /// Reports a change at all times, so the form can be submitted although the nickname stays the
    /// same, which is what makes the edit free.
    /// </summary>
    sealed class CrownPicker : Component, IProfileEditBlock
    {
        public event Block? Changed;
        public bool IsPresent => true;
        public bool HasChange => true;

        public void Initiate(IPlayerProfile profile) => Changed.SafeInvoke();

        public void Apply() => Core.Game.Needed().ActiveBadge = new("crown", 2);

        /// <summary>
        /// Null is the value from before Apply, as the player starts this test without a badge.
        /// </summary>
        public void Revert() => Core.Game.Needed().ActiveBadge = null;
    }
}
