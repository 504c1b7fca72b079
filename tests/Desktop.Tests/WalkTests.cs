using System.Collections.Concurrent;
using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests;

/// <summary>Every walk that "shots" knows, without its pictures.</summary>
public sealed class WalkTests(WalkTests.Walkers walkers) : IClassFixture<WalkTests.Walkers>
{
    public static TheoryData<string> Names => [.. Tour.All.Select(walk => walk.Name)];

    [Theory]
    [MemberData(nameof(Names))]
    public async Task The_walk_comes_to_its_end_without_an_error(string name) => await walkers.Of(name);

    /// <summary>The rows of a table run one after another, so the walks go ahead of them, side by side.</summary>
    public sealed class Walkers
    {
        readonly Dictionary<string, TaskCompletionSource> ends = Tour.All.ToDictionary(
            walk => walk.Name,
            _ => new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously)
        );
        readonly ConcurrentQueue<Walk> waiting = new(Tour.All);

        public Walkers()
        {
            // threads of their own: the pool's are for the work that the games wait for
            for (var i = 0; i < Math.Max(1, Environment.ProcessorCount / 2); i++)
                new Thread(WalkOn) { IsBackground = true }.Start();
        }

        public Task Of(string name) => ends[name].Task;

        void WalkOn()
        {
            while (waiting.TryDequeue(out var walk))
            {
                try
                {
                    Take(walk);
                    ends[walk.Name].SetResult();
                }
                catch (Exception e)
                {
                    ends[walk.Name].SetException(e);
                }
            }
        }

        static void Take(Walk walk)
        {
            using var visit = new Visit(profile: walk.Profile);
            var failure = Record.Exception(() => walk.Take(visit));
            if (failure != null || visit.Errors.Any())
                Assert.Fail($"{string.Join('\n', visit.Errors)}\n{failure}".Trim());
        }
    }
}
