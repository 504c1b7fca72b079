using Vendral.Desktop.Tours;
using Vendral.GameCore.Core;
using Vendral.Server;

namespace Vendral.Desktop.Tests;

public sealed class ServerStoreTests : IDisposable
{
    readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void A_file_gets_each_step_once_and_nothing_of_one_that_fails()
    {
        const string Create = "create table coins (worth); insert into coins values (1)";
        const string Add = "insert into coins values (10)";

        Assert.Equal(1, SumAfter(Create));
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

        Assert.Equal(111, SumAfter("create table coins (worth)", "insert into coins values (1)"));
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

    Store Open(params string[] steps)
    {
        var store = new Store(Path.Combine(folder, "server.db"));
        store.Know(steps.Select((sql, i) => new Step(i + 1, () => store.Write(sql))).Reverse());
        return store;
    }
}
