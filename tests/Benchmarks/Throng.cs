using Vendral.Game.Battle.Flow;
using static Vendral.Benchmarks.Sitting;

namespace Vendral.Benchmarks;

/// <summary>250 units that fight, fall and are replaced, in a real window below the head-up display.</summary>
sealed class Throng : IMeasurement
{
    public void Run(Report report)
    {
        var pictures = Frames.InWindow(600, Gather);
        report.AtMost("250 units, half of the pictures", pictures.Median, 8, "ms");
        report.Note("the worst of them", pictures.Worst, "ms");
        report.Note("their garbage", pictures.Garbage, "bytes");
    }

    static async Task Gather()
    {
        await OpenHub();
        await EnterBattle();
        var crowd = new Crowd(Get<IGameController>().World, Get<BattleState>(), 250, Crowd.Mixed);
        Loop.At(FrameStep.Update, crowd.Refill);
        // until the armies have met and the first have fallen
        await Wait.Seconds(12);
    }
}
