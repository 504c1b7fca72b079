using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;
using Vendral.Toolkit.Leagues;

namespace Vendral.GameCore.Tests;

public sealed class PlayerModelTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("", 0, -1)]
    [InlineData("<no json>", 0, -1)]
    [InlineData("""{"t":1,"id":5}""", 0, 0)]
    [InlineData("""{"id":5}""", 5, 5)]
    [InlineData("""{"t":0,"id":3}""", 3, 3)]
    public void An_icon_is_read_from_any_text(string text, int built, int updated)
    {
        Assert.Equal($$"""{"t":0,"id":{{built}}}""", Icon.Build(text).ToJson().ToJsonString());
        Assert.Equal(new PredefinedIcon(updated), Icon.UpdateIcon(PredefinedIcon.DefaultIcon, text));
        Assert.Equal(-1, PredefinedIcon.DefaultIcon.Id);
    }

    [Theory]
    [InlineData("Tin\u200B Tom", "Tin Tom")]
    [InlineData(" \u202ETin Tom\uFEFF ", "Tin Tom")]
    [InlineData("\u200B\u200B\u200B", "")]
    [InlineData("\u3164\u3164\u3164", "")]
    [InlineData("\u0301\u0301Tom", "Tom")]
    [InlineData("T\u0301\u0302\u0303\u0304om", "T\u0301\u0302om")]
    [InlineData("T\u0301\u0302\u200B\u0303\u0304om", "T\u0301\u0302om")]
    [InlineData("Ёжик 🦔 Việt", "Ёжик 🦔 Việt")]
    public void Of_a_name_only_what_is_seen_counts(string name, string plain)
    {
        Assert.Equal(plain, new ServerPlayer().Read(new JsonObject { ["nick"] = name }).Nick);
    }

    [Theory]
    [InlineData(1600, true)]
    [InlineData(1601, false)]
    [InlineData(0, true)]
    public void A_profile_is_fresh_for_ten_minutes(long now, bool isFresh)
    {
        var profile = new PlayerProfile("7");
        profile.Apply(new ServerPlayer { Id = "7" }, 1000);
        profile.Apply(new ServerPlayer { Id = "8" }, now);

        Assert.Equal(isFresh, profile.IsValid(now));
    }

    [Theory]
    [InlineData(null, "False 0 0 0 0 ")]
    [InlineData("""{"enabled":true,"invalidate_interval":60,"league_player_count":30}""", "True 60 0 0 30 ")]
    [InlineData(
        """
            {"first_reward_delay":1,"ongoing_reward_delay":2,"league_fake_players":[
              {"player_id":"a","nick":"Fox","country":"de","icon":"i","league":3,"time":4,"score":5},{"player_id":"b"}]}
            """,
        "False 0 1 2 0 aFoxdei345,b000"
    )]
    public void League_settings_are_read(string? json, string expected)
    {
        var d = new LeagueData(json == null ? null : JsonNode.Parse(json));
        var players = d.FakePlayers.Select(p =>
            $"{p.Id}{p.Nick}{p.Country}{p.Icon}{p.League}{p.RegisterDate}{p.Score}"
        );

        Assert.Equal(
            expected,
            $"{d.Enabled} {d.InvalidateInterval} {d.FirstRewardDelay} {d.OngoingRewardDelay} {d.PlayerCountInLeague} {string.Join(',', players)}"
        );
    }

    [Fact]
    public void A_league_state_saves_four_values_and_a_forged_time_is_none()
    {
        var saved = new State
        {
            RewardTakenCount = 2,
            OldRewardTime = 100,
            RewardTime = 200,
            IsLeaguesActivated = true,
        }.ToJson();
        saved["orwdTm"] = $"{saved["orwdTm"]}1";
        var read = new State();

        read.FromJson(saved);
        read.FromJson(new JsonArray());

        Assert.Equal(["rwrdTk", "orwdTm", "rwrdTm", "ileagact"], saved.Select(member => member.Key));
        Assert.Equal(
            (2, 0, 200, true),
            (read.RewardTakenCount, read.OldRewardTime, read.RewardTime, read.IsLeaguesActivated)
        );
    }
}
