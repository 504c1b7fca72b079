using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

static class TrialSeriesExtensions
{
    extension(TrialSeries series)
    {
        /// <summary>What is left of the player's castle on average, after a defeat nothing.</summary>
        public float CastleLeft => series.Battles.Average(b => b.Result == BattleResult.Win ? b.CastleShare : 0);

        /// <summary>What it had on average when it was worst off, after a defeat nothing.</summary>
        public float CastleLowest => series.Battles.Average(b => b.Result == BattleResult.Win ? b.LowestShare : 0);

        /// <summary>The part of the time in which the opponent had no figure on the field.</summary>
        public float ShareWithoutReds => series.Battles.Sum(b => b.TimeWithoutReds) / series.Time;
    }
}
