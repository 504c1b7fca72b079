using Vendral.Game.App;
using Vendral.Game.Battle.Flow;
using static Vendral.Benchmarks.Sitting;

namespace Vendral.Benchmarks;

/// <summary>250 units that fight, fall and are replaced, in a real window below the head-up display.</summary>
sealed class Throng : IMeasurement
{
    public void Run(Report report) =>
        Sitting.Run(async sitting =>
        {
            await OpenHub();
            await EnterBattle();
            var w = Get<IGameController>().World; var st = Get<BattleState>(); var n = 0;
            string[] kinds = ["tusker", "snatchers", "thud", "blade", "count", "rattlers","crook", "hag", "wraith", "dune", "dawn", "drummer"];
            var living = w.Filter([typeof(Vendral.Game.Battle.Components.UnitWaveInfo), typeof(Health)], typeof(Vendral.Game.Battle.Components.DeadTag));
            var castles = w.Filter([typeof(Vendral.Game.Battle.Components.CastleTag), typeof(Health)]);
            Loop.At(FrameStep.Update, () => { foreach (var c in castles) c.Set(new Health(1e6f)); for (var i = living.Count; i < 250; i++, n++) Vendral.Game.Battle.Components.EntityExtensions.CreateEntity(w, Vendral.Game.Battle.Components.EntityType.Battle).Set(new Vendral.Game.Battle.Components.SpawnPlayerUnit(st.CreateUnit(kinds[n / 6 % kinds.Length], n % 2 == 0), n / 2 % 3, null, 1)); });
            // until the armies have met and the first have fallen
            await Wait.Seconds(15);
            var pictures = await sitting.Measure(() => Wait.Seconds(10));
            report.AtMost("250 units, half of the pictures", pictures.Median, 8, "ms");
            report.Note("the worst of them", pictures.Worst, "ms");
            report.Note("their garbage", pictures.Garbage, "bytes");
        });
}
