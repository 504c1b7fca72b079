using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests.Players;

/// <summary>
/// The files of a player who has left in the middle of everything: one of all that can be open waits to be finished.
/// </summary>
sealed class BusyPlayer
{
    const string Save = "save";

    /// <summary>Goes into the record of the game.</summary>
    const string Game = """
        {
          "sadfsdf": { "stln": { "battle_going": true, "battle_gains": [{ "type": 0, "value": 40 }] } },
          "player_state": {
            "arena_owed": [{ "win": true, "total": 1010, "enemy": "109" }], "arena_enemy": "106", "arena_abandoned": 12
          },
          "str_stt_im": { "sbscrp_itm": { "sbscrp_itm_tmr": 86400 } },
          "live": { "pass_battle": 101 }
        }
        """;

    /// <summary>A laboratory that learns.</summary>
    const string Lab = """
        { "walls_fee_1": { "isComplete": true }, "walls_time_1": { "percent": 0.5, "timeLeft": 900, "timeEnd": 296700 } }
        """;

    const string Features = """
        {
          "clns": {
            "clms": [
              {
                "kind": "gift",
                "id": "{\"RequestId\":\"201\",\"Part\":1,\"ResourceType\":0,\"ResourceId\":1,\"Amount\":1}"
              },
              { "kind": "versus", "id": "1798322575 1 0" },
              { "kind": "invite", "id": "7" }
            ]
          },
          "pvp_arena": {
            "pending_rewards": [3],
            "offline_battles": { "battles": [{ "enemy_id": "109", "result": "win", "score": -12 }] },
            "ended_season": { "season": 1, "league": 3 },
            "owed_energy": [{ "id": "7", "source": 0 }]
          }
        }
        """;

    const string Code = """
        {
          "cached_codes": [
            {
              "use_id": "7",
              "currency": { "replace": [{ "id": 0, "value": "1000" }] },
              "heroes": [{ "id": "ba064f9b84b74fc292378b160bd65b56", "level": 5 }],
              "location": 2
            }
          ]
        }
        """;

    /// <summary>Paid for, and never handed over.</summary>
    const string Payment = """{ "open": [{ "id": "7", "product": "crystals_40" }] }""";

    readonly Dictionary<string, JsonObject> files;

    public BusyPlayer(string? profile)
    {
        using var visit = new Visit(profile: profile);
        LivedSave.Put(LivedSave.Read());
        visit.Start();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        // the player meets what is off as shipped
        if (profile != null)
        {
            visit.JoinClan();
            visit.EnterBattle();
            visit.Stage.Run(1);
            // a win would fill the last place for chests
            visit.Decide(BattleResult.Defeat);
        }
        Device.Quit();
        var save = LivedSave.ReadBack();
        files = new() { [Save] = save };
        foreach (var name in new[] { "prefs.json", "store.json" })
            files[name] = Files.ReadJson(name);
        var game = LivedSave.GameOf(save);
        Merge(game, Game);
        Merge(game["meta_st"]!["labs"]!["labs"]![0]!["array"]!, Lab);
        Merge(save["ftrs"]!, Features);
        Merge(save["gm"]!["save"]!.AsArray().Single(entry => entry.Text("key") == "codes")!["data"]!, Code);
        Merge(files["store.json"], Payment);
    }

    public IEnumerable<OddFile> OddOnes =>
        files.SelectMany(file => OddValue.All(file.Value).Select(odd => new OddFile(file.Key, odd))).Where(IsPart);

    /// <summary>Before the first start of a visit whose files lie in memory.</summary>
    public void Put(IReadOnlyList<OddFile> odds)
    {
        foreach (var (name, document) in files)
        {
            var copy = document.DeepClone().AsObject();
            // those further in first: a list that lost an entry has others at its places
            foreach (var odd in odds.Where(odd => odd.Name == name).OrderByDescending(odd => odd.Value.Way.Count))
                odd.Value.PutInto(copy);
            if (name == Save)
                LivedSave.Put(copy);
            else
                Files.Write(name, copy.ToJsonString());
        }
    }

    /// <summary>What has lost the frame around its records is no save any more, and its player begins anew.</summary>
    static bool IsPart(OddFile odd) =>
        odd is not { Name: Save, Value.Way: ["gm"] or ["gm", "version"] or ["gm", "save", ..] and { Count: < 5 } };

    /// <summary>Members count on their own, and entries come behind those of a list.</summary>
    public static void Merge(JsonNode record, string members) => Merge(record, Json.Parse(members));

    static void Merge(JsonNode record, JsonObject members)
    {
        foreach (var (name, value) in members)
            switch (record[name], value)
            {
                case (JsonObject known, JsonObject more):
                    Merge(known, more);
                    break;
                case (JsonArray known, JsonArray more):
                    foreach (var entry in more)
                        known.Add(entry?.DeepClone());
                    break;
                default:
                    record[name] = value?.DeepClone();
                    break;
            }
    }
}
