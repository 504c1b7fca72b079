/*
 * Exercises the server's SQLite store on a real file in a temporary folder: numbered steps,
 * commands undone as a whole, and recovery from lost, damaged or locked files. Open creates a
 * store and teaches it the steps, SumAfter reads the result through a fresh store, and Sql plays a
 * second program on the same file. One test instead runs a visit against a server that breaks
 * down.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Vendral.Desktop.Tours;
using Vendral.GameCore.Core;
using Vendral.Server;

namespace Vendral.Desktop.Tests;

public sealed class ServerStoreTests : IDisposable
{
    const string Garbage = "garbage";

    readonly TempFolder folder = new();

    string Database => Path.Combine(folder, "server.db");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void A_file_gets_each_step_once_and_nothing_of_one_that_fails()
    {
        const string Create = "create table coins (worth); insert into coins values (1)";
        const string Add = "insert into coins values (10)";

        Assert.Equal(1, SumAfter(Create));
        // The third step inserts 500 before its nonsense fails. Had that row stayed, the next sum
        // would be 611 instead of 1 + 10 + 100 = 111.
        Assert.ThrowsAny<Exception>(() => SumAfter(Create, Add, "insert into coins values (500); nonsense"));
        Assert.Equal(111, SumAfter(Create, Add, "insert into coins values (100)"));
        Assert.Equal(111, SumAfter(Create));
    }

    [Fact]
    public void A_folder_that_vanishes_takes_nothing_with_it()
    {
        using (var store = Open("create table coins (worth)", "insert into coins values (1)"))
        {
            store.AllOrNothing(() => store.Write("insert into coins values (10)"));
            Directory.Delete(folder, recursive: true);
            store.AllOrNothing(() => store.Write("insert into coins values (100)"));
        }

        // The rows from before the deletion and the one from after it are on disk again: 1 + 10 +
        // 100. A second run of the insert step would give 112.
        Assert.Equal(111, SumAfter("create table coins (worth)", "insert into coins values (1)"));
    }

    [Theory]
    [InlineData("drop table coins", true, 1)]
    [InlineData("drop table coins", false, 1)]
    [InlineData("pragma user_version = 1", false, 1)]
    [InlineData("pragma user_version = 99; drop table coins; create table coins (worth, newer not null)", true, 1)]
    [InlineData("pragma user_version = 99; alter table coins add column newer", false, 2)]
    [InlineData(Garbage, true, 1)]
    [InlineData(Garbage, false, 1)]
    public void A_file_that_is_of_no_use_is_kept_and_begun_anew(string damage, bool isRunning, int coins)
    {
        string[] steps = ["create table coins (worth)", "create table notes (text)"];
        // The second round damages a new file in the same folder, so the copy it sets aside must
        // not replace the one from the first round.
        for (var time = 1; time <= 2; time++)
        {
            var store = Open(steps);
            AddCoin(store);
            if (!isRunning)
                store.Dispose();
            if (damage == Garbage)
                File.WriteAllText(Database, new('x', 5000));
            else
                Sql(damage).Dispose();
            if (!isRunning)
                store = Open(steps);
            // A count of 1 means that an empty new file took the coin; 2 means that the old file,
            // with its harmless extra column, stayed in use.
            Assert.Equal(coins, AddCoin(store));
            store.Dispose();
            File.Delete(Database);
        }

        Assert.Equal(coins == 1 ? 2 : 0, Directory.GetFiles(folder, "*.damaged*").Length);

        static long AddCoin(Store store) =>
            store.AllOrNothing(() =>
            {
                // The column is named so that the insert still fits a table that has gained
                // another one.
                store.Write("insert into coins (worth) values (1)");
                return store.Number("select count(*) from coins");
            });
    }

    [Fact]
    public void A_file_that_another_program_has_is_waited_for_once()
    {
        using var store = Open("create table coins (worth)");
        store.AllOrNothing(() => store.Number("select count(*) from coins"));
        var time = Stopwatch.StartNew();

        using (Sql("begin exclusive"))
            for (var i = 0; i < 9; i++)
                Assert.ThrowsAny<Exception>(() =>
                    store.AllOrNothing(() => store.Write("insert into coins values (1)"))
                );

        // Nine attempts in 4 seconds leave less than half a second for each, so a longer wait
        // cannot be repeated every time.
        Assert.InRange(time.Elapsed.TotalSeconds, 0, 4);
        Assert.Empty(Directory.GetFiles(folder, "*.damaged*"));
    }

    [Fact]
    public void A_refused_command_leaves_nothing_behind()
    {
        using var store = Open("create table coins (worth)");

        Assert.Throws<RefusedException>(() =>
            store.AllOrNothing<int>(() =>
            {
                store.Write("insert into coins values (1)");
                throw new RefusedException(Refusal.NotAllowed, "Too late.");
            })
        );

        Assert.Equal(0, store.AllOrNothing(() => store.Number("select count(*) from coins")));
    }

    [Fact]
    public void A_command_that_breaks_down_is_answered_and_told()
    {
        using var visit = new Visit();
        // Network.Handler is passed in here, before the line to this server takes its place below.
        // The FormatException reaches the log through Failed.
        var server = new LocalServer(
            new(name => ServerSettings.Of(name).Secret, null, () => throw new FormatException("No leagues."))
            {
                Failed = fault => Log.Error("Server", fault),
            },
            Network.Handler
        );
        using var line = new ServerLine(server);
        Network.Handler = line.Connect();

        visit.OpenHub();

        visit.ExpectError("No leagues.");
        Assert.Empty(Visit.Get<IGameAdapter>().PlayerId);
    }

    /// <summary>
    /// Steps must count up from 1 without repeats or gaps, so 1, 1 and 1, 3 are both refused.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(1, 3)]
    public void Two_subjects_cannot_miscount_their_steps(int first, int second) =>
        Assert.Throws<InvalidOperationException>(() =>
            new Store(null).Know([new(first, () => { }), new(second, () => { })])
        );

    long SumAfter(params string[] steps)
    {
        using var store = Open(steps);
        return store.AllOrNothing(() => store.Number("select sum(worth) from coins"));
    }

    /// <summary>What another program does with the file.</summary>
    SqliteConnection Sql(string sql)
    {
        // Without pooling, disposing the connection really closes the file. Until then it holds
        // what the command took, such as the exclusive lock, and the caller has to dispose it.
        var other = new SqliteConnection($"Data Source={Database};Pooling=False");
        other.Open();
        using var command = new SqliteCommand(sql, other);
        command.ExecuteNonQuery();
        return other;
    }

    Store Open(params string[] steps)
    {
        var store = new Store(Database);
        // Steps are numbered from 1 but handed over in reverse, so two of them arrive as 2, 1 and
        // Know has to put them in order.
        store.Know(steps.Select((sql, i) => new Step(i + 1, () => store.Write(sql))).Reverse());
        return store;
    }
}
