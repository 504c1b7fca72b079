using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.GameCore.Tests;

public sealed class PVPArenaReadingTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("5000", 5010L)]
    [InlineData("-1", null)]
    [InlineData("null", null)]
    public void A_time_that_is_waited_for_comes_a_little_later(string sent, long? read) =>
        Assert.Equal(read, Read($$"""{ "end_time": {{sent}} }""").EndTime);

    [Theory]
    [InlineData("\"1970-01-02 00:00:10\"", 86410)]
    [InlineData("86410", 86410)]
    [InlineData("\"yesterday\"", 0)]
    public void A_battle_is_dated_by_a_number_or_a_text(string sent, long read) =>
        Assert.Equal(read, Read($$"""{ "history": [{ "time": {{sent}} }] }""").BattlesHistory[0].BattleTimestamp);

    [Fact]
    public void What_is_missing_or_of_the_wrong_kind_has_its_default()
    {
        var state = Read("""{ "energy": {}, "history": {}, "offline": [{ "score": 5 }, { "score": -3 }] }""");

        Assert.Equal(
            (true, 0, 2),
            (state.Incomplete, state.BattlesHistory.Count, state.OfflineState!.OfflineResultScore)
        );
        Assert.Equal((true, false), (state.EnergyState!.CanPurchaseForReal, state.EnergyState.CanPurchaseForAds));
    }

    [Fact]
    public void The_log_tells_what_the_server_answered()
    {
        var lines = new List<string>();
        Log.Written += line => lines.Add($"{line}");

        Read("""{"player_points":7,"energy":{},"top_data":[]}""");
        PVPArenaStateConverter.ReadEnemies(JsonNode.Parse("""{"enemy_player_ids":[]}""")!);

        Assert.Equal(
            [
                """PVPArenaStateConverter: data: {"player_points":7,"energy":{},"top_data":[]}""",
                "PVPArenaStateConverter: Energy timing: 0, full regen: 0",
                "PVPArenaTopConverter: topData: []",
                """PVPArenaEnemyCollectionConverter: enemy: {"enemy_player_ids":[]}""",
            ],
            lines
        );
    }

    [Fact]
    public void The_seasons_record_is_saved_as_it_was_read()
    {
        const string Saved = """
            {"pending_rewards":[3],"received_rewards":[2],"win_chest_end_time_by_league":{"3":900},"season_id":4,
            "end_time":77,"current_league":3,"current_points":410,"victories":2,"max_points":450,"end_alert_shown":false,
            "current_shown_points":0,"offline_battles":{"battles":[{"enemy_id":"7","result":"win","score":10}]}}
            """;

        var again = SaveJson.Write(SaveJson.Read<PVPArenaSeasonState>(JsonNode.Parse(Saved)));

        Assert.True(JsonNode.DeepEquals(JsonNode.Parse(Saved), again), $"{again}");
    }

    static PVPArenaState Read(string json) => new PVPArenaStateConverter(delay: 10).ReadState(JsonNode.Parse(json)!);
}
