/*
 * Checks that saves survive damaged bytes, odd values and a process killed in the middle of
 * writing. For the last, RunAndKill starts this same test program again with Save_until_killed,
 * which saves many games on parallel threads and prints a line after each success. The parent
 * reads those lines, kills the process and then loads every game to compare its number with the
 * last one announced. The shared folder reaches the other process through an environment variable.
 */
using System.Diagnostics;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Tests;

/// <summary>What remains of a save after damage and sudden death.</summary>
public sealed class SaveFileTests : IDisposable
{
    const int Games = 40;
    /// <summary>
    /// The name of the environment variable, not a path.
    /// </summary>
    const string Folder = "SAVES_TO_DIE_FOR";

    readonly string folder = Directory.CreateTempSubdirectory("saves").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData(SaveCodecType.Blowfish)]
    [InlineData(SaveCodecType.Base64Obsolete)]
    public void A_damaged_document_is_known_for_what_it_is(SaveCodecType type)
    {
        using var stage = new Stage();
        var codec = SaveCodecFactory.Create(type, "salt");
        var bytes = codec.EncodeSave(Document(70)).Data.ToArray();
        var whole = Decode(bytes);
        Assert.NotNull(whole);

        for (var i = 0; i < bytes.Length; i++)
        {
            // Every shorter beginning, from no bytes to all but the last, must be refused.
            Assert.Null(Decode(bytes[..i]));
            bytes[i] ^= 4;
            // what hits nothing but the digest's own name costs nothing
            Assert.Equal(whole, Decode(bytes) ?? whole);
            // The same flip undoes itself, for example 0x41 to 0x45 and back, so each round
            // damages a single byte.
            bytes[i] ^= 4;
        }

        string? Decode(byte[] damaged)
        {
            var save = codec.DecodeSave(new(damaged));
            return save.Valid ? $"{save.Manager} {save.Features} {save.SaveMetaInfo}" : null;
        }
    }

    [Fact]
    public void An_absurd_number_keeps_no_other_from_being_saved()
    {
        using var stage = new Stage();
        var codec = new BlowFishSaveCodec("salt");

        // JSON has no NaN, so "odd" falls back to 5 on reading while "gold" keeps its 70.
        var saved = codec.DecodeSave(codec.EncodeSave(new(new() { ["odd"] = float.NaN, ["gold"] = 70 }, [], new())));

        Assert.Equal((5, 70), (saved.Manager.Int("odd", or: 5), saved.Manager.Int("gold")));
    }

    /// <summary>
    /// The raw strings hand the escapes to the reader undecoded. A lone half becomes U+FFFD, a
    /// proper pair stays, and after a doubled backslash "ud83d" is plain text.
    /// </summary>
    [Theory]
    [InlineData("""a\ud83d""", "a\ufffd")]
    [InlineData("""\uDE00b\uD83D""", "\ufffdb\ufffd")]
    [InlineData("""\ud83d\ude00""", "\ud83d\ude00")]
    [InlineData("""c:\\ud83d""", @"c:\ud83d")]
    public void Half_a_character_costs_only_itself(string written, string read)
    {
        using var stage = new Stage();
        Assert.Equal(read, new Save($$"""{ "gm": { "name": "{{written}}" } }""").Manager.Text("name"));
    }

    /// <summary>Each death hits many games at once.</summary>
    [Fact]
    public void A_game_that_is_killed_while_it_saves_keeps_its_last_save_or_the_one_before()
    {
        for (var kills = 0; kills < 6; kills++)
        {
            // The folder is kept between rounds, so the games go on from their last numbers. Later
            // rounds let 5, 10 and up to 25 more lines pass before the kill.
            var written = RunAndKill(kills * 5);
            for (var i = 0; i < Games; i++)
            {
                using var stage = new Stage(user: Path.Combine(folder, $"{i}"));
                var save = new LocalSaveStorage(SaveCodecType.Blowfish, "salt").Load();
                // Death can come after a save reached the disk but before its line was printed:
                // with 12 announced, 12 or 13 may be found.
                Assert.InRange(Number(save.Save), written[i], written[i] + 1);
                Assert.False(save.IsRestored);
                Assert.InRange(Files.List().Count, 1, 3);
            }
        }
    }

    /// <summary>Not a test: what the one above starts, to end it again.</summary>
    [Fact(Explicit = true)]
    public void Save_until_killed()
    {
        // Hides the field on purpose of the name: the path comes from the parent, as this instance
        // has a temporary folder of its own.
        var folder = Environment.GetEnvironmentVariable(Folder)!;
        for (var i = 0; i < Games; i++)
        {
            // A lambda captures the loop variable itself, so each thread needs its own copy.
            var game = i;
            new Thread(() => Play(folder, game)) { IsBackground = true }.Start();
        }
        // it also ends when nobody is left to kill it
        Console.In.ReadToEnd();
    }

    static void Play(string folder, int game)
    {
        using var stage = new Stage(user: Path.Combine(folder, $"{game}"));
        var saves = new LocalSaveService(SaveCodecType.Blowfish, "salt");
        // Starts at 1 without a save, or one above the number found. A printed number is therefore
        // never 0, which RunAndKill relies on.
        for (var number = Number(saves.Load(new()).Result.Result) + 1; ; number++)
            if (saves.Save(Document(number)).Result.Success)
                Console.WriteLine($"saved {game} {number}");
    }

    /// <summary>Answers the last save that each game knew to be on disk.</summary>
    long[] RunAndKill(int savesLater)
    {
        var order = new ProcessStartInfo(
            Environment.ProcessPath!,
            ["-explicit", "only", "-method", $"*.{nameof(Save_until_killed)}"]
        )
        {
            Environment = { [Folder] = folder },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        using var victim = Process.Start(order)!;
        var written = new long[Games];
        // The countdown starts once every game has announced a save, because the right side is not
        // evaluated while a 0 remains.
        while (written.Contains(0) || savesLater-- > 0)
            Assert.True(Hear(), "It ended by itself.");
        victim.Kill();
        // Lines still in the pipe were printed before death and count too. Without them the
        // expected numbers would be too low.
        while (Hear()) { }
        return written;

        bool Hear()
        {
            var line = victim.StandardOutput.ReadLine();
            // Other output of the test runner is skipped, and false means that the output has
            // ended.
            if (line?.Split(' ') is ["saved", var game, var number])
                written[int.Parse(game)] = long.Parse(number);
            return line != null;
        }
    }

    static Save Document(long number) =>
        new(
            new() { ["number"] = number, ["version"] = new PInt(SaveManager.SaveVersion).ToString() },
            new() { ["features"] = "many" },
            new() { PlayerId = "7" }
        );

    static long Number(Save? save) => save?.Manager.Long("number") ?? 0;
}
