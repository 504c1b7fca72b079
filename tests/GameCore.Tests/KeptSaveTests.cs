/*
 * Checks that LocalSaveStorage finds a player's save again after its files are damaged, swapped,
 * unreadable or closed, and that it puts aside what it cannot use. Tests write files, load with a
 * new storage as a new start of the game would, and then go through FindAside, answering a find
 * with TakeBack or Leave. Document builds a save around one number and Number reads it back, so
 * the number tells which save was reached. Whole and Spoil make the sound and the harmed content
 * of a file.
 */
using System.Runtime.InteropServices;
using System.Text;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Tests;

/// <summary>What a start cannot read is kept, and found again as soon as it can be read.</summary>
public sealed class KeptSaveTests : IDisposable
{
    const string Key = "0123456789abcdef0123456789abcdef8516ac99";
    /// <summary>
    /// In the test of harms, numbers below 50 are the player's own saves: 10 in the main file, 9 in
    /// the copy, 8 for an older one, 1 for a new game. 77 marks a foreign save and 88 one of a
    /// newer version.
    /// </summary>
    const int Newest = 10;
    const int Copy = 9;

    static readonly string[] files =
    [
        "main.state",
        "main.state.lastvalidated",
        "main.state.key",
        "main.state.lastvalidated.key",
    ];

    static readonly string foreignKey = SaveKey.Create();

    readonly string folder = Directory.CreateTempSubdirectory("kept").FullName;

    public void Dispose()
    {
        // One test leaves a folder without any permissions, which must be opened before it can be
        // deleted.
        new FileStore(folder).MakePrivate();
        Directory.Delete(folder, true);
    }

    /// <summary>Each harm to each file, alone and with each harm to another one.</summary>
    [Fact]
    public void A_game_survives_what_happens_to_one_or_two_of_its_files()
    {
        string[] harms = ["gone", "half", "foreign", "other line ends", "capitals", "older", "newer"];
        var single = files.SelectMany(file => harms.Select(harm => (file, harm))).ToList();
        // Four files and seven harms make 28 cases; each runs with itself, which is the harm
        // alone, and with the 21 of the other files, 616 runs in all.
        var lost = new List<string>();
        foreach (var one in single)
        foreach (var other in single.Where(o => o.file != one.file).Prepend(one))
            if (Survive([one, other]) is { } loss)
                lost.Add($"{one} {other}: {loss}");

        Assert.Empty(lost);
    }

    static string? Survive((string File, string Harm)[] all)
    {
        using var stage = new Stage();
        // Last takes the harmed content when there is a harm and the whole one otherwise; null
        // means that the file is not written.
        var before = files.ToDictionary(
            file => file,
            file => all.Where(a => a.File == file).Select(a => Spoil(file, a.Harm)).Prepend(Whole(file)).Last()
        );
        foreach (var (file, content) in before)
            if (content != null)
                Files.Write(file, content);
        var hasKey = files.Any(f => f.EndsWith("key") && before[f] is { } key && SaveKey.Read(key) == Key);
        var best = files.Where(IsWhole).Select(file => Number(Open(before[file]!))).DefaultIfEmpty().Max();

        var reached = Start();
        // What the first start could not reach may be found by the second, so the better of the
        // two counts.
        reached = Math.Max(reached, Start());
        if (hasKey && reached < best)
            return $"{reached} in place of {best}";
        // who lost his keys may have them elsewhere
        Files.Write("main.state.key", Key);
        if (!hasKey && (reached = Start()) < best)
            return $"{reached} in place of {best} with the key put back";
        var kept = Files.List().Select(file => Files.Read(file)!).ToList();
        // Saves that were not the player's or did not open must still exist byte for byte in some
        // file. When none is missing, FirstOrDefault gives a pair with a null Key, and null means
        // survival to the caller.
        return before
            .Where(f => f.Value != null && f.Key is "main.state" or "main.state.lastvalidated" && !IsWhole(f.Key))
            .FirstOrDefault(f => f.Value != null && !kept.Exists(f.Value.SequenceEqual))
            .Key;

        // A foreign 77, a newer 88, or 0 for content that does not open, is no save the player
        // must get back.
        bool IsWhole(string file) =>
            !file.EndsWith("key") && before[file] is { } content && Number(Open(content)) is > 0 and < 50;

        static Save Open(byte[] content) => new BlowFishSaveCodec(Key).DecodeSave(new(content));
    }

    /// <summary>Plays for a moment, and answers how far the player is then. He takes back only what is his.</summary>
    static long Start()
    {
        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        var save = saves.Load().Save;
        // Each find has to be answered for the loop to come to an end. With 1 loaded, 10 is taken
        // back and 77 left; with 77 loaded, 9 is taken back though it is smaller.
        while (saves.FindAside() is { } aside)
            if (Number(aside.Save) is var number and < 50 && (number > Number(save) || Number(save) > 50))
            {
                save = aside.Save;
                saves.TakeBack(aside);
            }
            else
                saves.Leave(aside);
        // A start without a usable save begins a new game with 1 and not 0, because Number gives 0
        // when there is no save.
        if (save is not { Valid: true } || Number(save) == 0)
            save = Document(1);
        saves.Save(saves.Encode(save));
        saves.KeepCopy();
        return Number(save);
    }

    static byte[] Whole(string file) =>
        file.EndsWith("key")
            ? Encoding.UTF8.GetBytes(Key)
            : Encode(Key, Document(file == "main.state" ? Newest : Copy));

    /// <summary>
    /// A file that is gone falls to the last arm and gives null. Capitals change nothing in a save,
    /// and older and newer nothing in a key. A main file and its key that are both foreign fit each
    /// other.
    /// </summary>
    static byte[]? Spoil(string file, string harm)
    {
        var (whole, isKey) = (Whole(file), file.EndsWith("key"));
        return harm switch
        {
            "half" => whole[..(whole.Length / 2)],
            "foreign" => isKey ? Encoding.UTF8.GetBytes(foreignKey) : Encode(foreignKey, Document(77)),
            "other line ends" => [.. whole, .. "\r\n"u8],
            // without the digits that follow from the others
            "capitals" => isKey ? Encoding.UTF8.GetBytes(Key.ToUpperInvariant()[..32]) : whole,
            "older" => isKey ? whole : Encode(Key, Document(Copy - 1)),
            "newer" => isKey ? whole : Encode(Key, Document(88, version: 3)),
            _ => null,
        };
    }

    [Fact]
    public void A_file_that_cannot_be_read_now_is_left_alone()
    {
        using var stage = new Stage(user: folder);
        foreach (var file in files)
            Files.Write(file, Whole(file));
        foreach (var file in files)
        {
            // it is there, but reading it fails, even for an administrator
            File.Delete(Files.Store.Full(file));
            // On Linux, reading the process's own memory from address 0 fails, while the link
            // itself can be listed and deleted.
            File.CreateSymbolicLink(Files.Store.Full(file), "/proc/self/mem");
            var storage = new LocalSaveStorage(SaveCodecType.Blowfish, "");

            Assert.Equal(file, Assert.Throws<UnreadableFileException>(storage.Load).File);
            // The failed read must not have put aside, removed or added a file.
            Assert.Equal(files.Order(), Files.List().Order());

            File.Delete(Files.Store.Full(file));
            File.WriteAllBytes(Files.Store.Full(file), Whole(file));
            Assert.Equal(Newest, Number(storage.Load().Save));
        }
    }

    [Fact]
    public void Settings_that_cannot_be_read_now_are_not_written_over()
    {
        using var stage = new Stage(user: folder);
        var path = Files.Store.Full("prefs.json");
        File.CreateSymbolicLink(path, "/proc/self/mem");
        Assert.Equal("", Prefs.Get("name", ""));
        Prefs.Set("name", "Finch");
        Prefs.Save();

        Assert.Equal("prefs.json", Files.Store.Unreadable?.File);
        Assert.Equal("/proc/self/mem", File.ResolveLinkTarget(path, false)?.FullName);
    }

    /// <summary>The folder of another player, or an older one of his own.</summary>
    [Fact]
    public void A_folder_that_is_copied_over_the_running_game_costs_neither()
    {
        using var stage = new Stage();
        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        saves.Load();
        saves.Save(saves.Encode(Document(Newest)));
        // The keys are overwritten too, so the foreign folder fits together and could pass for the
        // game's own. The running storage saves on, and the next start must find 11 as the save
        // and 77 aside, with a key that opens it.
        foreach (var file in files)
            Files.Write(file, Spoil(file, "foreign")!);

        saves.Save(saves.Encode(Document(Newest + 1)));

        var next = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        Assert.Equal(Newest + 1, Number(next.Load().Save));
        Assert.Equal(77, Number(next.FindAside()?.Save));
    }

    [Fact]
    public void Of_all_that_was_put_aside_the_first_and_the_last_three_stay()
    {
        using var stage = new Stage();
        for (var i = 1; i <= 7; i++)
        {
            Files.Write("main.state", $"damage {i}");
            new LocalSaveStorage(SaveCodecType.Blowfish, "").Load();
            // the same once more needs no place of its own
            new LocalSaveStorage(SaveCodecType.Blowfish, "").Load();
        }

        var kept = Files.List().Where(f => f.StartsWith("set-aside") && f.EndsWith("main.state"));
        Assert.Equal(["damage 1", "damage 5", "damage 6", "damage 7"], kept.Select(Files.ReadText));
    }

    /// <summary>Each finds the other's save in place of his own, again and again.</summary>
    [Fact]
    public void Two_games_that_share_a_folder_do_not_fill_it()
    {
        using var stage = new Stage();
        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        saves.Load();
        var key = Files.ReadText("main.state.key")!;
        for (var i = 1; i <= 20; i++)
        {
            // The key is the same but the first launch time differs, which makes it another game.
            // Save finds it where its own last save was and puts it aside, and after 20 rounds the
            // furthest of them, 20, is still offered.
            Files.Write("main.state", Encode(key, Document(i, begun: 7)));
            saves.Save(saves.Encode(Document(100 + i, begun: 8)));
        }

        Assert.InRange(Files.List("set-aside").Count(file => file.EndsWith("main.state")), 1, 5);
        Assert.Equal(20, Number(saves.FindAside()?.Save));
    }

    /// <summary>Of the longest first; and what waits for its question makes room for nothing.</summary>
    [Fact]
    public void An_answer_settles_only_the_game_that_was_shown()
    {
        using var stage = new Stage();
        Files.Write("main.state.key", Key);
        // Each pair is the number and the first launch time, which tells games apart. 20 and 30
        // share time 3, so only the further one, 30, is shown.
        long[][] games =
        [
            [5, 1],
            [50, 2],
            [20, 3],
            [30, 3],
            [40, 4],
            [6, 5],
        ];
        foreach (var game in games)
        {
            // Version 3 cannot be loaded, so the Load below puts the save aside. Five games are
            // shown in the end, more than the four entries that stay of mere damage.
            Files.Write("main.state", Encode(Key, Document(game[0], version: 3, begun: game[1])));
            new LocalSaveStorage(SaveCodecType.Blowfish, "").Load();
        }
        // the version that wrote them is back
        foreach (var file in Files.List("set-aside").Where(file => file.EndsWith("main.state")))
        {
            var number = Number(new BlowFishSaveCodec(Key).DecodeSave(new(Files.Read(file)!)));
            Files.Write(file, Encode(Key, Document(number, begun: games.First(game => game[0] == number)[1])));
        }

        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        saves.Load();
        var shown = new List<long>();
        while (saves.FindAside() is { } aside)
        {
            shown.Add(Number(aside.Save));
            saves.Leave(aside);
        }
        Assert.Equal([50, 40, 30, 6, 5], shown);
    }

    [Fact]
    public void Who_takes_a_game_back_does_not_give_up_that_of_another_version()
    {
        using var stage = new Stage();
        Files.Write("main.state.key", Key);
        // Save 5 is of a version that cannot be loaded, so the find offered first is 10 from the
        // damaged file, and taking that back must not settle 5.
        Files.Write("main.state", Encode(Key, Document(5, version: 3)));
        Files.Write("main.state.damaged", Encode(Key, Document(Newest)));
        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        saves.Load();
        saves.TakeBack(saves.FindAside()!);
        Assert.Null(saves.FindAside());

        // the version that wrote it is back
        foreach (var file in Files.List("set-aside").Where(file => file.EndsWith("main.state")))
            if (Number(new BlowFishSaveCodec(Key).DecodeSave(new(Files.Read(file)!))) == 5)
                Files.Write(file, Encode(Key, Document(5)));
        // With the key file replaced, 5 can be found only through a key kept elsewhere.
        Files.Write("main.state.key", SaveKey.Create());

        saves = new(SaveCodecType.Blowfish, "");
        saves.Load();
        Assert.Equal(5, Number(saves.FindAside()?.Save));
    }

    /// <summary>It may be another user's, since a copy was made with his rights.</summary>
    [Theory]
    [InlineData("set-aside")]
    [InlineData("set-aside/1")]
    [InlineData("pictures")]
    public void A_folder_that_is_closed_to_the_game_keeps_nobody_from_his_save(string closed)
    {
        if (OperatingSystem.IsWindows())
            return;
        var path = Directory.CreateDirectory(Path.Combine(folder, closed)).FullName;
        File.WriteAllText(Path.Combine(path, "main.state"), "older");
        foreach (var file in files.Except(["main.state.lastvalidated"]))
            File.WriteAllBytes(Path.Combine(folder, file), Whole(file));
        File.WriteAllText(Path.Combine(folder, "main.state.damaged"), "what an earlier version put aside");

        File.SetUnixFileMode(path, UnixFileMode.None);

        var reached = AsOrdinaryUser(() =>
        {
            using var stage = new Stage(user: folder);
            return Number(new LocalSaveStorage(SaveCodecType.Blowfish, "").Load().Save);
        });

        Assert.Equal(Newest, reached);
    }

    [Fact]
    public void A_folder_whose_names_came_back_in_capitals_is_the_same_game()
    {
        using var stage = new Stage();
        // Where the file system minds case these are other names, and Load must find them all the
        // same.
        foreach (var file in files)
            Files.Write(file.ToUpperInvariant(), Whole(file));

        Assert.Equal(Newest, Number(new LocalSaveStorage(SaveCodecType.Blowfish, "").Load().Save));
    }

    [Fact]
    public void What_an_earlier_version_has_put_aside_is_offered_once()
    {
        using var stage = new Stage();
        Files.Write("main.state.key", Key);
        Files.Write("main.state", Encode(Key, Document(1)));
        Files.Write("main.state.damaged", Encode(Key, Document(Newest)));
        var saves = new LocalSaveStorage(SaveCodecType.Blowfish, "");
        // The main file opens, so its 1 is loaded although 10 lies in the damaged file, which is
        // only offered.
        Assert.Equal(1, Number(saves.Load().Save));

        var aside = saves.FindAside()!;
        Assert.Equal(Newest, Number(aside.Save));
        saves.Leave(aside);
        Assert.Null(saves.FindAside());
    }

    /// <summary>Nothing is closed to an administrator, but one of his threads can do without his rights.</summary>
    T AsOrdinaryUser<T>(Func<T> act)
    {
        const int Nobody = 65534;
        if (!Environment.IsPrivilegedProcess)
            return act();
        // The files and the folder itself change owner, but not the folders within it, so a closed
        // one stays closed.
        foreach (var path in Directory.GetFiles(folder).Append(folder))
            _ = ChangeOwner(path, Nobody, Nobody);
        var result = default(T);
        var failure = default(Exception);
        // On Linux setfsuid counts for the calling thread only and ends with it; leaving root also
        // drops the rights that pass over file permissions. An exception is carried out of the
        // thread, where uncaught it would end the process.
        var thread = new Thread(() =>
        {
            _ = OpenFilesAs(Nobody);
            try
            {
                result = act();
            }
            catch (Exception e)
            {
                failure = e;
            }
        });
        thread.Start();
        thread.Join();
        return failure == null ? result! : throw failure;
    }

    [DllImport("libc", EntryPoint = "setfsuid")]
    static extern int OpenFilesAs(int user);

    [DllImport("libc", EntryPoint = "lchown")]
    static extern int ChangeOwner(string path, int user, int group);

    static byte[] Encode(string key, Save save) => new BlowFishSaveCodec(key).EncodeSave(save).Data.ToArray();

    /// <summary>
    /// SaveTime follows the number, so a further save is also the later one. Without begun,
    /// documents share one first launch time and so count as the same game.
    /// </summary>
    static Save Document(long number, int version = SaveManager.SaveVersion, long begun = 0) =>
        new(
            new()
            {
                ["number"] = number,
                ["version"] = new PInt(version).ToString(),
                ["first_launch_time"] = new PLong(begun).ToString(),
            },
            [],
            new() { SaveTime = number }
        );

    static long Number(Save? save) => save?.Manager.Long("number") ?? 0;
}
