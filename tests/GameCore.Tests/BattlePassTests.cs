/*
 * Checks the regular and the seasonal battle pass against a hand-set clock: how points become
 * levels, when a pass stops taking them, and what its saved JSON looks like. Regular and Season
 * build a pass from the same Config and start it through Started, so its deadlines count from that
 * call. Tests then move now, which the pass reads through a lambda, and compare its state.
 */
using Vendral.GameCore.Features.BattlePass;

namespace Vendral.GameCore.Tests;

public sealed class BattlePassTests
{
    long now = 1000;

    /// <summary>
    /// Stages cost 100, 200 and 300, so 550 pays for two and leaves 250 on level 3; 100 more makes
    /// 350, which pays the 300 and leaves 50 on level 4. Once finished, the pass takes nothing:
    /// after 650, a further 400 changes neither number.
    /// </summary>
    [Theory]
    [InlineData(new[] { 99 }, 1, 99)]
    [InlineData(new[] { 650, 400 }, 4, 50)]
    [InlineData(new[] { 550, 100 }, 4, 50)]
    [InlineData(new[] { 300, 700 }, 4, 0)]
    public void Points_complete_stages_until_none_is_left(int[] gains, int level, int points)
    {
        var pass = Regular();
        Array.ForEach(gains, pass.AddPoints);

        Assert.Equal((level, points), (pass.Level, pass.Points));
    }

    [Fact]
    public void A_finished_pass_that_begins_anew_runs_and_keeps_its_progress()
    {
        var pass = Regular();
        // The start at 1000 plus 86400 is the exact end, and points given in that very second are
        // already refused.
        now += 86400;
        pass.AddPoints(150);
        Assert.Equal((1, 0), (pass.Level, pass.Points));

        pass.Finish();
        pass.TriggerBattlePass();
        pass.AddPoints(150);
        pass.TriggerBattlePass();
        Assert.Equal((true, 2, 50), (pass.IsBattlePassStarted, pass.Level, pass.Points));
    }

    /// <summary>
    /// The season runs until 1000 + 86400 = 87400 and its last chance until 172800 later, 260200.
    /// That final second still counts as last chance though the season no longer runs.
    /// </summary>
    [Theory]
    [InlineData(87399, true, false, 3)]
    [InlineData(87400, true, true, 1)]
    [InlineData(260200, false, true, 1)]
    [InlineData(260201, false, false, 1)]
    public void A_season_takes_points_until_its_last_chance(long time, bool runs, bool isLastChance, int level)
    {
        var season = Season();
        now = time;
        season.ReplaceFullPointsCountAndCalculateLevel(350);

        Assert.Equal(
            (runs, isLastChance, level),
            (season.IsBattlePassStarted, season.IsEndTimeActivated, season.Level)
        );
    }

    [Fact]
    public void A_season_that_was_started_for_longer_than_its_file_says_keeps_its_time()
    {
        const int month = 30 * 86400;
        var season = new SeasonBattlePassInstance(Config(), () => now, new());
        season.TriggerBattlePassWithCustomTimeToEnd(month);
        var later = new SeasonBattlePassInstance(Config(), () => now, new());
        later.FromJson(season.ToJson());
        later.InjectAdapters(null, null);

        Assert.Equal((month, month + 172800), (later.GetSecondsToEnd(), later.GetSecondsToFinalEnd()));
    }

    [Fact]
    public void Each_kind_keeps_its_saved_form()
    {
        var (regular, season) = (Regular().ToJson()!.AsObject(), Season().ToJson()!.AsObject());

        Assert.Equal(
            "taken_free_rewards taken_paid_rewards current_level current_points time_to_end start_viewed pass_purchased "
                + "length",
            string.Join(' ', regular.Select(member => member.Key))
        );
        Assert.Equal(
            "taken_free_rewards taken_paid_rewards time_to_end end_time attack_timer current_level current_points "
                + "start_viewed pass_purchased pass_purchased_in_prime_time win_count length",
            string.Join(' ', season.Select(member => member.Key))
        );
        // The same end time is a JSON string in the regular form and a number in the seasonal one,
        // so unifying them would change a saved form.
        Assert.Equal(
            ("\"87400\"", "87400"),
            (regular["time_to_end"]!.ToJsonString(), season["time_to_end"]!.ToJsonString())
        );
    }

    static BattlePassDataConfig Config() =>
        new()
        {
            TimeToEnd = 86400,
            EndTime = 172800,
            StagesList =
            [
                .. Enumerable
                    .Range(1, 3)
                    .Select(id => new StageConfig
                    {
                        Id = id,
                        CompletionPoints = id * 100,
                        FreeReward = new(),
                    }),
            ],
        };

    BattlePassInstance Regular() => Started(new BattlePassInstance(Config(), () => now, new()));

    SeasonBattlePassInstance Season() => Started(new SeasonBattlePassInstance(Config(), () => now, new()));

    static T Started<T>(T pass)
        where T : IBattlePassInstance
    {
        pass.TriggerBattlePass();
        return pass;
    }
}
