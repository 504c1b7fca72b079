/*
 * Tests where the game keeps its data: user files, preferences, and assets read from the content
 * folder. Each test starts a Context through Game, over folders below one temporary folder, and
 * uses the static Files, Prefs and Assets while it lives. Starting another Context on the same
 * folders plays the next run of the game. Content files are written by the tests themselves before
 * they are loaded.
 */
using System.Text;

namespace Vendral.Engine.Tests;

public sealed class StorageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("storage").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// Without a user folder the files live in memory. Content and user folder lie side by side, so
    /// a path that climbs out of one still stays within the temporary folder.
    /// </summary>
    Context Game(bool onDisk = true) =>
        new(new() { Content = Path.Combine(folder, "content"), User = onDisk ? Path.Combine(folder, "user") : null });

    void Content(string name, string text)
    {
        var path = Path.Combine(folder, "content", name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Files_behave_the_same_on_disk_and_in_memory(bool onDisk)
    {
        using var game = Game(onDisk);

        Files.Write("a/one", "old");
        // The full path below Files.User and the relative one must mean the same file, so this
        // overwrites "old".
        Files.Write(Path.Combine(Files.User, "a/one"), "new");
        Files.Write("a/b/two", "2");
        Files.Write("ab", "3");
        Files.Move("ab", "a/three");

        Assert.Equal("new", Files.ReadText("a/one"));
        Assert.Equal(["a/b/two", "a/one", "a/three"], Files.List("a"));
        Files.Delete("a");
        // Deleting what is already gone must pass quietly.
        Files.Delete("a");
        Assert.Empty(Files.List());
        Assert.Null(Files.Read("a/one"));
        Assert.Throws<UnauthorizedAccessException>(() => Files.Write("../out", "x"));
        // A neighbour whose path begins with the same letters as the user folder; comparing the
        // start of the string without a separator would let it in.
        Assert.Throws<UnauthorizedAccessException>(() => Files.Read(Files.User + "2/x"));
    }

    [Fact]
    public void Folders_that_are_linked_in_a_circle_do_not_hold_up_a_list()
    {
        if (OperatingSystem.IsWindows())
            return;
        using var game = Game();
        Files.Write("one", "1");
        // Both links lead back to the folder that holds them, so following them would find "one"
        // again under ever longer names.
        foreach (var link in new[] { "a", "b" })
            Directory.CreateSymbolicLink(Path.Combine(Files.User, link), Files.User);

        Assert.Equal(["one"], Files.List());
    }

    [Fact]
    public void Preferences_outlive_the_game_and_a_damaged_file()
    {
        using (Game())
        {
            Prefs.Set("volume", .25f);
            Prefs.Set("name", "5");
            Loop.Quit();
            // Comes after Quit, which saves, and is lost: the end of the Context does not save, as
            // the next game shows.
            Prefs.Set("unsaved", 1);
        }
        using (Game())
        {
            Assert.Equal((.25f, "5", 5), (Prefs.Get("volume", 1f), Prefs.Get("name", ""), Prefs.Get("name", 0)));
            // 0.25 is no whole number, so asking for an int gives the default, while the text "5"
            // above can be read as one.
            Assert.Equal((-1, 7), (Prefs.Get("unsaved", -1), Prefs.Get("volume", 7)));
            Files.Write("prefs.json", "{\"volume\": ");
        }
        using (Game())
        {
            Log.Written += _ => { };
            Assert.Equal(1f, Prefs.Get("volume", 1f));
            // somebody may have edited it by hand
            Assert.Equal("{\"volume\": ", Files.ReadText("prefs.json.damaged"));
        }
    }

    [Fact]
    public void An_asset_is_read_once_and_let_go_by_its_last_user()
    {
        const string Svg = """<svg viewBox="0 0 9 9"><g id="brim"><rect width="9" height="2"/></g></svg>""";
        Content("art/hat.svg", Svg);
        // A neighbour that also begins with "hat."; the key without an ending has to find the
        // drawing.
        Content("art/hat.svg.bak", "");
        using var game = Game();

        var first = Assets.Load<Sprite>("art/hat#brim")!;
        Assert.Same(first, Assets.Load<Sprite>("art/hat#brim"));
        Assert.NotSame(first, Assets.Load<Sprite>("art/hat"));
        Assets.Release("art/hat#brim");
        // Two loads and one release leave one user, so the same object comes back. This load makes
        // two again, and only after both releases below is a new one read.
        Assert.Same(first, Assets.Load<Sprite>("art/hat#brim"));
        Assets.Release("art/hat#brim");
        Assets.Release("art/hat#brim");
        Assert.NotSame(first, Assets.Load<Sprite>("art/hat#brim"));
        // The same key gives the bytes of the file although a Sprite was loaded under it: the type
        // asked for counts too.
        Assert.Equal(Svg, Encoding.UTF8.GetString(Assets.Load<byte[]>("art/hat")!));
    }

    [Theory]
    [InlineData("art/hat", true)]
    [InlineData("art/hat.svg", true)]
    [InlineData("art/ha", false)]
    [InlineData("art", false)]
    [InlineData("", false)]
    [InlineData("../secret", false)]
    [InlineData("art/../../secret", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("art\\hat", false)]
    [InlineData("art/h*", false)]
    public void A_key_names_a_file_of_the_content_and_no_other(string key, bool exists)
    {
        Content("art/hat.svg", "");
        // Lies beside the content folder, so the keys with ".." would find a real file if they
        // were followed.
        Content("../secret.txt", "");
        using var game = Game();

        Assert.Equal(exists, Assets.Exists(key));
    }
}
