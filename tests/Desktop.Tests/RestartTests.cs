/*
 * Checks what survives when the game is closed, killed, damaged on disk or opened twice. A test
 * usually plays one Visit on the shared temporary folder, ends it, and lets a second Visit start
 * from the same folder. PlayForGold and Earn leave a known balance behind, which GoldOf reads back
 * as the sign that the save was found. Accept answers the popups that report trouble. A visit has
 * to be disposed before the next one opens the folder, except where two games at once are the
 * point.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Tests;

/// <summary>What the next start finds in the player's folder.</summary>
public sealed class RestartTests : IDisposable
{
    /// <summary>
    /// An exact balance that serves as the mark of a kept save; Earn brings the wallet to it.
    /// </summary>
    const double Gold = 4321;

    /// <summary>All but the copies of save and key.</summary>
    const string EachFile =
        "main.state main.state.key main.state.backup in-use room writable prefs.json servers.json server.db "
        + "analytics.log notifications.json store.json start.profile";

    /// <summary>Records that go on with the clock.</summary>
    static readonly string[] running = ["mne", "quests_stte", "player_state", "str_stt_im"];

    readonly TempFolder user = new();

    public void Dispose() => user.Dispose();

    [Fact]
    public void Everything_is_as_the_player_left_it()
    {
        string left;
        // The block form closes the first visit before the second is made below.
        using (var visit = new Visit(user: user))
        {
            visit.OpenHub();
            visit.EnterBattle();
            visit.Decide(BattleResult.Win);
            Visit.Get<BattleManager>().EndBattle();
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            VNGC.Features.Settings()!.MusicEnabled = false;
            VNGC.Localization.CurrentLanguageCode = "ru";
            // Taken before quitting, as the static lookups belong to the visit that is running.
            left = Progress();
            Device.Quit();
        }

        using var next = new Visit(user: user);
        next.Start();
        next.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(left, Progress());
        Assert.Equal(1, next.State.ActivitiesState.Storyline.GetPassedLevelsCount());
        Assert.NotEmpty(Visit.Get<IGameAdapter>().PlayerId);
        Assert.False(VNGC.Features.Settings()!.MusicEnabled);
        Assert.Equal("ru", VNGC.Localization.CurrentLanguageCode);
        Assert.Empty(next.Stage.Errors);
    }

    [Fact]
    public void A_changed_setting_outlives_a_kill()
    {
        using var visit = new Visit(user: user);
        visit.OpenHub();
        VNGC.Features.Settings()!.MusicEnabled = false;
        // A tenth of a second has to be enough to store the setting, since the kill that follows
        // gives no chance to save on leaving.
        visit.Stage.Run(.1f);

        visit.Restart(isKilled: true);
        visit.WaitForGame();

        Assert.False(VNGC.Features.Settings()!.MusicEnabled);
    }

    [Fact]
    public void The_mine_works_while_the_game_is_closed()
    {
        const int Day = 24 * 3600;
        using var visit = new Visit();
        visit.OpenHub();

        visit.Restart(TimeSpan.FromSeconds(Day));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        // A few seconds may be added by the start itself, hence the wider margin upwards.
        Assert.InRange(Visit.Get<ITimeManager>().OfflineTime, Day - 1, Day + 5);
        // More than one tick shows that the whole absence was counted and not just the first
        // moment after the start.
        Assert.True(Visit.Get<IMineManager>().SoftCurrent > Visit.Get<IMineManager>().SoftCurrentTickSize);
    }

    [Fact]
    public void The_mine_and_a_patrons_days_count_time_without_frames_but_none_from_before_they_began()
    {
        const int Hour = 3600;
        using var visit = new Visit();
        visit.OpenHub();
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);

        // Two hours go by without a frame. The subscription drops from 24 to 22 hours, and the
        // mine brings about 60, or 30 an hour.
        Loop.Skip(2 * Hour);
        visit.Stage.Run(1);

        Assert.InRange(visit.State.ShopState.SubscriptionInfo.Timer, 22 * Hour - 3, 22 * Hour);
        Assert.InRange(Visit.Get<IMineManager>().SoftCurrent, 59, 61);

        // The new day is granted at the very moment the game resumes from two days away. Those two
        // days lie before its beginning, so it must still have its full 24 hours, less a few
        // seconds of running.
        Loop.Resumed += () => Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        visit.Pass(TimeSpan.FromDays(2));

        Assert.InRange(visit.State.ShopState.SubscriptionInfo.Timer, 24 * Hour - 3, 24 * Hour);
    }

    /// <summary>
    /// The arguments are the files to damage, the kind of damage, a part of the popup's title, and
    /// whether the gold survives. An empty title means that the damage is repaired without a popup
    /// and without errors. Gold is lost in the one case where both the save and its validated copy
    /// are cut in half.
    /// </summary>
    [Theory]
    [InlineData("main.state", "half", "A torn page", true)]
    [InlineData("main.state", "garbled", "A torn page", true)]
    [InlineData("main.state", "gone", "A torn page", true)]
    [InlineData("main.state main.state.lastvalidated", "half", "An unreadable script", false)]
    [InlineData("main.state.lastvalidated", "garbled", "", true)]
    [InlineData("main.state.key", "garbled", "", true)]
    [InlineData("main.state.key", "gone", "", true)]
    [InlineData("main.state.key", "foreign", "", true)]
    [InlineData("main.state.lastvalidated.key", "foreign", "", true)]
    [InlineData("main.state", "a folder", "A torn page", true)]
    [InlineData("main.state", "a broken link", "A torn page", true)]
    [InlineData(EachFile, "a folder", "A torn page", true)]
    [InlineData(EachFile, "a broken link", "A torn page", true)]
    [InlineData("prefs.json servers.json server.db", "garbled", "", true)]
    public void Damage_costs_as_little_as_it_can_and_is_told(string files, string damage, string told, bool isKept)
    {
        PlayForGold();
        foreach (var file in files.Split(' ').Select(name => Path.Combine(user, name)))
            Spoil(file, damage);

        using (var visit = new Visit(user: user))
        {
            visit.Start(state => state.TutorialState.Complete());
            if (told.Length > 0)
                Accept(visit, "alertsRoot/title", told);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal(isKept, GoldOf(visit) == Gold);
            if (told.Length == 0)
                Assert.Empty(visit.Errors);
            // The damaged folder must also take new saves: the gold earned here has to be found by
            // the next start.
            Earn();
            Device.Quit();
        }

        using var next = new Visit(user: user);
        next.Start();
        next.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(Gold, GoldOf(next));
    }

    static void Spoil(string file, string damage)
    {
        // Read before the delete, since two kinds of damage are made from the old content. A file
        // that does not exist counts as empty.
        var bytes = File.Exists(file) ? File.ReadAllBytes(file) : [];
        File.Delete(file);
        // The folder gets a file inside, so it cannot be removed as an empty one. The link points
        // below a folder that does not exist. "gone" stops at the delete, "half" keeps the first
        // half of the bytes, and any other word reverses them.
        if (damage == "a folder")
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(file).FullName, "note"), "mine");
        else if (damage == "a broken link")
            File.CreateSymbolicLink(file, Path.Combine(file + ".away", "file"));
        else if (damage == "foreign")
            File.WriteAllText(file, "0123456789abcdef0123456789abcdef8516ac99");
        else if (damage != "gone")
            File.WriteAllBytes(file, damage == "half" ? bytes[..(bytes.Length / 2)] : [.. bytes.Reverse()]);
    }

    [Fact]
    public void Already_the_first_sitting_has_a_copy_to_fall_back_to()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var id = Visit.Get<IGameAdapter>().PlayerId;
        // Flushing first makes sure that a good save has been written before the main file is
        // overwritten with rubbish; the kill then keeps the game from saving over it on the way
        // out.
        VNGC.Features!.GetFeature<SaveFeature>()!.Flush();
        Files.Write(LocalSaveStorage.FileName, "torn");

        visit.Restart(isKilled: true);
        Accept(visit, "alertsRoot/title", "A torn page");
        visit.WaitForGame();

        Assert.Equal(id, Visit.Get<IGameAdapter>().PlayerId);
    }

    [Fact]
    public async Task A_second_game_waits_until_the_first_has_left()
    {
        // Two signals tie the games together: the first game reports that it is open, then holds
        // still until it is allowed to leave.
        var (isOpen, mayLeave) = (new TaskCompletionSource(), new TaskCompletionSource());
        var first = Task.Run(
            () =>
                PlayForGold(meanwhile: () =>
                {
                    isOpen.SetResult();
                    mayLeave.Task.Wait();
                    Prefs.Set("changed", "late");
                }),
            TestContext.Current.CancellationToken
        );
        // Also waits on the game itself, so that a failure before the signal does not leave the
        // test hanging.
        await Task.WhenAny(isOpen.Task, first);
        // Other systems let an open file be deleted. The second game must notice the first one
        // even when this file has gone.
        if (!OperatingSystem.IsWindows())
            File.Delete(Path.Combine(user, "in-use"));

        using var second = new Visit(user: user);
        second.Start();
        Accept(
            second,
            "descriptionText",
            "another window",
            before: () =>
            {
                // The first game is let go and waited for once the message is up, so its last
                // writes are finished before the button is pressed.
                mayLeave.SetResult();
                first.Wait();
            }
        );
        second.Stage.Until(() => second.HasQuit);
        second.Restart();
        second.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(Gold, GoldOf(second));
        // The value was written after the second game had started, so the restart must read the
        // settings again and not go on with what it had loaded.
        Assert.Equal("late", Prefs.Get("changed", ""));
    }

    [Fact]
    public void A_save_that_cannot_be_written_is_told_and_made_up_for()
    {
        using (var visit = new Visit(user: user))
        {
            visit.OpenHub();
            // Puts the save in order first, so the failure that is reported comes from the blocked
            // backup and the gold earned after it.
            VNGC.Features.GetFeature<SaveFeature>()!.Flush();
            user.Block(LocalSaveStorage.BackupName);
            Earn();
            visit.Stage.Until(() => Node.Find<CoreCanvasController>()!.Toast.Node.Active);
            // he is asked and stays, is asked again and leaves
            Device.Leave();
            visit.Stage.Run(1);
            visit.Stage.Click("cancelButton");
            visit.Stage.Run(1);
            Device.Leave();
            visit.Stage.Run(1);
            Assert.False(visit.HasQuit);
            // The block is lifted while the question is open. Agreeing to leave then has to write
            // the missed save before the game quits, or the gold would be lost.
            user.Unblock(LocalSaveStorage.BackupName);
            visit.Stage.Click("okButton");
            Assert.True(visit.HasQuit);
        }

        using var next = new Visit(user: user);
        next.OpenHub();
        Assert.Equal(Gold, GoldOf(next));
        Assert.False(VNGC.Features.Alerts().IsHasAnyAlert);
    }

    [Fact]
    public void A_folder_that_is_emptied_while_he_plays_costs_him_nothing()
    {
        // The folder disappears after the hub has opened and before the gold is earned, so saving
        // has to create it again.
        PlayForGold(meanwhile: user.Remove);

        using var next = new Visit(user: user);
        next.Start();
        next.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(Gold, GoldOf(next));
        Assert.Empty(next.Errors);
    }

    /// <summary>Waits for a popup that says this, and presses its button.</summary>
    static void Accept(Visit visit, string label, string says, Action? before = null)
    {
        var stage = visit.Stage;
        // While the label is missing the comparison is null == true, which is false, so the wait
        // simply goes on. The extra second lets the popup settle before its button is clicked.
        stage.Until(() => stage.Find(label)?.Get<Label>()!.Text.Contains(says) == true, what: says);
        stage.Run(1);
        before?.Invoke();
        stage.Click("acceptButton");
    }

    /// <summary>
    /// The callback runs between opening the hub and earning, so whatever it does to the folder
    /// comes before the save that matters.
    /// </summary>
    void PlayForGold(Action? meanwhile = null)
    {
        using var visit = new Visit(user: user);
        visit.OpenHub();
        meanwhile?.Invoke();
        Earn();
        Device.Quit();
    }

    static void Earn()
    {
        var wallet = Visit.Get<ShoppingManager>();
        // Adds just the difference, so the balance ends at Gold whatever it was before, and a
        // repeated call adds 0.
        wallet.AddCurrency(CurrencyType.Soft, Gold - wallet.GetCurrencyValue(CurrencyType.Soft));
    }

    static double GoldOf(Visit visit) => visit.State.CurrenciesState.GetCurrency(CurrencyType.Soft);

    /// <summary>All that the game would save now.</summary>
    static string Progress()
    {
        // The player's record is filtered out below because it is among those that run with the
        // clock, so the id and the arena points are added by hand to keep them compared.
        var player = Visit.Get<GameState>().PlayerState;
        var records = ((ISaveable)Visit.Get<ISaveManager>()).ToSaveData().Data!.AsObject();
        return $"{player.Id} {player.ArenaPoints} {string.Concat(records.Where(r => !running.Contains(r.Key)))}";
    }
}
