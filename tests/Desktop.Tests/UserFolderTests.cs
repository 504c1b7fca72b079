/*
 * Starts the game on a folder with a saved player and checks his progress, what happens when the
 * folder takes no writing, and who may read the files. The test framework makes a new instance for
 * each test, so the constructor gives each its own copy and Dispose removes it. FindProgress holds
 * the values expected of that player and can be used by any test whose visit has started but not
 * yet reached the hub. It ends by asking the server about him through AskTheServerAbout.
 */
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Settings;

namespace Vendral.Desktop.Tests;

/// <summary>Today's game on a copy of "OldFolder".</summary>
public sealed class UserFolderTests : IDisposable
{
    /// <summary>
    /// Turns into its path wherever a string is asked for, as in Path.Combine and for the visit.
    /// </summary>
    readonly TempFolder user = new();

    public UserFolderTests()
    {
        // Takes only the files that lie directly in the folder; anything in a folder below it
        // would not be copied.
        foreach (var file in Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "OldFolder")))
            File.Copy(file, Path.Combine(user, Path.GetFileName(file)));
    }

    /// <summary>
    /// Runs after the test method, whose visit has been disposed by then.
    /// </summary>
    public void Dispose() => user.Dispose();

    [Fact]
    public void A_player_of_the_first_version_finds_all_his_progress()
    {
        using var visit = new Visit(user: user);
        visit.Start();

        FindProgress(visit);
    }

    [Fact]
    public void A_folder_that_takes_no_writing_is_told_and_played_on_in_memory()
    {
        // Taken before the link is made, so the comparison at the end also fails if the link is
        // still there.
        var before = Contents();
        // which not even an administrator may write; the game takes the link away again
        File.CreateSymbolicLink(Path.Combine(user, "writable.new"), "/proc/sys/kernel/osrelease");
        using var visit = new Visit(user: user);

        visit.Start();
        // Until there is a title the left side is null, which equals no text, and the wait goes
        // on.
        visit.Stage.Until(() => visit.Stage.Find("alertsRoot/title")?.Need<Label>().Text == "Только репетиция");
        visit.Stage.Run(1);
        visit.Stage.Click("acceptButton");
        FindProgress(visit);
        // Quits before the comparison, so that anything written on the way out would show as well.
        Device.Quit();

        Assert.Equal(before, Contents());

        string[] Contents() =>
            [
                .. Directory
                    .GetFiles(user)
                    .Order()
                    .Select(file => file + Convert.ToBase64String(File.ReadAllBytes(file))),
            ];
    }

    [Theory]
    [InlineData("")]
    [InlineData("new")]
    public void The_player_alone_may_read_and_write_an_old_folder_and_a_new_one(string below)
    {
        // Windows has no such file modes, and the calls below would throw there.
        if (OperatingSystem.IsWindows())
            return;
        // An empty name leaves the path of the copy itself; "new" names a folder that does not
        // exist yet.
        var folder = new DirectoryInfo(Path.Combine(user, below));
        File.SetUnixFileMode(user, File.GetUnixFileMode(user) | UnixFileMode.OtherRead);
        File.SetUnixFileMode(Path.Combine(user, "server.db"), UnixFileMode.UserRead);

        using var visit = new Visit(user: folder.FullName);
        visit.OpenHub();
        // Makes folders at two depths, so that the modes of new folders below the top are checked
        // too.
        Files.Write("deep/below/file", "");
        Device.Quit();

        // pictures are still being kept, and each has another name while it is written
        var entries = folder.GetFileSystemInfos("*", SearchOption.AllDirectories).Append(folder);
        // The mode is -1 for an entry that is gone since it was listed. The others are compared as
        // octal digits: reading and writing for the owner is 384, which prints as 600, and a
        // folder's 448 prints as 700.
        foreach (var entry in entries.Where(entry => (int)entry.UnixFileMode != -1))
            Assert.Equal(
                $"{entry.Name} {(entry is FileInfo ? 600 : 700)}",
                $"{entry.Name} {Convert.ToString((int)entry.UnixFileMode, 8)}"
            );
    }

    static void FindProgress(Visit visit)
    {
        // before the hub hands him the chest that his last wins have earned
        visit.WaitForGame();
        var state = visit.State;
        var storyline = state.ActivitiesState.Storyline;
        CurrencyType[] currencies = [CurrencyType.Soft, CurrencyType.Hard, CurrencyType.Keys];
        Assert.True(state.TutorialState.IsComplete);
        Assert.Equal(
            (1, 2, 20),
            (storyline.LastPassedLocation, storyline.CurrentLocation.CurrentWave, storyline.BattleCount)
        );
        Assert.Equal("151 560", $"{state.PlayerState.Id} {(int)state.PlayerState.ArenaPoints}");
        // In the order of the list above: 1130 Soft, 58 Hard and 22 Keys.
        Assert.Equal([1130, 58, 22], currencies.Select(type => (double)state.CurrenciesState.GetCurrency(type)));
        // Each entry is the start of the key, the level and the cards: "087d:2+5" is level 2 with
        // 5 cards.
        Assert.Equal(
            "087d:2+5 ba06:2+14 06a7:1+0 1006:2+4 d429:1+4 bram:1+3 b63d:1+5 bran:1+1 mort:1+3 lamp:1+6 keg:1+1",
            string.Join(
                ' ',
                state.HeroesState.HeroesOpen.Select(card => $"{Short(card.Key)}:{card.Level}+{card.CardsCount}")
            )
        );
        Assert.Equal(
            "087d 087d ba06 ba06 1006 1006 06a7 d429",
            string.Join(' ', state.SlotsState.HeroesSlots.Select(slot => Short(slot.Key)))
        );
        // the first was being unlocked, which has ended since
        Assert.Equal(
            [(0, false), (1, true), (2, true), (1, true)],
            state.ChestsState.Chests.Select(chest => (chest.Tier, chest.Status == ChestStatus.Locked))
        );
        // two steps of the many small ones that there were then
        Assert.Equal(1, state.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.damage)?.Level);
        Assert.False(VNGC.Features!.Settings()!.MusicEnabled);
        Assert.Equal("ru", VNGC.Localization.CurrentLanguageCode);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal("known", AskTheServerAbout(visit, state.PlayerState.Id));
        Assert.Empty(visit.Errors);

        // A key of fewer than four characters stays whole, as "keg" does.
        static string Short(string key) => string.Concat(key.Take(4));
    }

    static string AskTheServerAbout(Visit visit, string id)
    {
        var (server, answer) = (ServerSettings.Of("game"), "");
        var fields = new JsonObject
        {
            ["player_id"] = id,
            ["key"] = Security.GetMD5Hash(id + Visit.Get<IGameAdapter>().PlayerKey + server.Secret, MD5Format.Lower),
        };
        // Not awaited: one of the two callbacks fills the answer while the stage runs below. A
        // failure puts its reason there, which then shows in the failed check.
        new NetworkApiRequest(
            $"{server.Address}/pvp-arena/info",
            fields,
            _ => answer = "known",
            (_, why) => answer = $"{why}"
        )
            .Start()
            .Forget();
        visit.Stage.Until(() => answer != "");
        return answer;
    }
}
