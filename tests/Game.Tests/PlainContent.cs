using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Vendral.Game.Tests;

/// <summary>The shipped content without the members that change a rule of the game, as an older balance or a server's.</summary>
sealed class PlainContent()
    : SpoiltContent([
        .. rules.Select(rule =>
            (rule.File, rule.File.EndsWith(".xml") ? WithoutAttributes(rule.Members) : Without(rule.Members))
        ),
    ])
{
    static readonly string[] confirmation = ["purchase_confirmation_enabled", "purchase_confirmation_from"];

    static readonly (string File, string[] Members)[] rules =
    [
        ("balance/arena_defaults.json", ["tells_added_points"]),
        ("balance/battle_reward_config.json", ["speed_x2_gifts_for_subscribers"]),
        ("balance/cards__config.json", ["act"]),
        ("balance/chests_config.json", ["lots_of_missing_card", "opens_when_paid"]),
        ("balance/hub_config.json", ["battle_speed_for_subscribers"]),
        ("balance/main_config.json", [.. confirmation, "offers_greet_who_can_pay"]),
        ("balance/quests_config.json", ["condition_open_wins", "draws_others"]),
        ("balance/shop_config.json", ["only_useful"]),
        ("balance/upgrade_properties_config.json", ["own", "battle_step", "first_level", "levels_in_save"]),
        ("balance/wave_config.json", ["shorter_lines", "first_bomb_time", "bomb_fuse", "out_of_turn"]),
        ("config/bonuses.json", ["varies"]),
        ("config/bonus_rewards.json", ["group", "conditions"]),
        ("config/unit_properties.json", ["promiseKey"]),
        ("params/clans.json", [.. confirmation, "chat_look_delay"]),
        ("params/game_server.json", confirmation),
        ("ui/arena/LeagueChanged.xml", ["showsEnds"]),
        ("ui/battle/EndBattle.xml", ["patronsDouble"]),
        ("ui/battle/Main.xml", ["namesFirstLocation", "patience"]),
        ("ui/battle/speed/SpeedButton.xml", ["beginsSlow"]),
        ("ui/carousel/Carousel.xml", ["crossLeadsBack"]),
        ("ui/chests/ChestRewards.xml", ["gathersCards"]),
        ("ui/hub/FreeChest.xml", ["tooEarly"]),
        ("ui/hub/WinChest.xml", ["winsMissing", "enoughWins"]),
        ("ui/mine/Entry.xml", ["opensWhole"]),
        ("ui/takings/OfflineAlert.xml", ["patronsDouble"]),
    ];

    static Func<string, string> WithoutAttributes(string[] names) =>
        template =>
        {
            foreach (var name in names)
            {
                var attribute = new Regex($" {name}=\"[^\"]*\"");
                Assert.Matches(attribute, template);
                template = attribute.Replace(template, "");
            }
            return template;
        };

    static Func<string, string> Without(string[] members) =>
        text =>
        {
            var document = Json.Read(text)!;
            foreach (var member in members)
                Assert.True(Remove(document, member), member);
            return document.ToJsonString();
        };

    /// <summary>Whether there was any, at whatever depth.</summary>
    static bool Remove(JsonNode? node, string member) =>
        node switch
        {
            JsonObject all => all.Remove(member) | all.Count(one => Remove(one.Value, member)) > 0,
            JsonArray all => all.Count(one => Remove(one, member)) > 0,
            _ => false,
        };
}
