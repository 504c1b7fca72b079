using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.Game.Quests;

namespace Vendral.Game.Tests.Data;

public sealed class BalanceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("balance").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Each case changes one place of the shipped files.</summary>
    [Theory]
    [InlineData(
        "mana_config",
        "\"capacity\": 10",
        "\"capacity\": \"ten\"",
        "mana_config.json:3: The JSON value could not be converted to System.Int32. Path: $.mana_upgrade[0].capacity"
    )]
    [InlineData(
        "mana_config",
        "\"capacity\"",
        "\"capacitor\"",
        "mana_config.json:3: The JSON property 'capacitor' could not be mapped"
    )]
    [InlineData("upgrade_buildings_config", "\"mortar\"", "\"lamp\"", "config.json:15: the id lamp stands twice")]
    [InlineData(
        "main_config",
        "\"battle_pass_id\": 102",
        "\"battle_pass_id\": 111",
        "main_config.json:5: there is no regular pass 111"
    )]
    [InlineData("mana_config", "{", "", "mana_config.json:2: ")]
    [InlineData(
        "battle_reward_config",
        "\"speed_x2_cost\": [10",
        "\"speed_x2_cost\": [\"ten\"",
        "battle_reward_config.json:9: The JSON value could not be converted"
    )]
    [InlineData(
        "shop_config",
        "\"reward_type\": \"Chest\"",
        "\"reward_type\": \"Chess\"",
        "shop_config.json:3: The JSON value could not be converted"
    )]
    [InlineData(
        "quests_config",
        "\"TakeMetal\"",
        "\"TakeIron\"",
        "quests_config.json:36: The JSON value could not be converted: \"TakeIron\" is no QuestTriggerType"
    )]
    [InlineData("quests_config", "\"count\": [60, 150]", "\"count\": [60, 90, 150]", "has fewer rewards than phases")]
    [InlineData("chests_config", "\"chests_queue\": [1", "\"chests_queue\": [7", "there is no chest of tier 7")]
    [InlineData(
        "deck_enemies_config",
        "\"snatchers\"",
        "\"snatcher\"",
        "deck_enemies_config.json:7: the card snatcher of deck 0 has no levels"
    )]
    [InlineData("deck_enemies_config", "\"level\": 1", "\"level\": 0", "of deck 0 has no levels")]
    [InlineData("offline_config", "{\"location_number\": 0, \"count\": 1}", "", "\"key_count_rewards\" is empty")]
    [InlineData("upgrade_heroes_config", "\"level\": 1,", "\"level\": 2,", "has no levels")]
    [InlineData(
        "upgrade_heroes_config",
        "\"key\": \"damage\"",
        "\"key\": \"health\"",
        "upgrade_heroes_config.json:21: level 1 of guard: health stands twice"
    )]
    [InlineData(
        "upgrade_heroes_config",
        "\"value\": 870}",
        "\"value\": 780}",
        "upgrade_heroes_config.json:21: health of guard is 780 at level 4, where its row leads to about 869"
    )]
    [InlineData(
        "wave_config",
        "{\"id\": \"Crossbowman\", \"view_id\": \"crook\"}",
        "{\"id\": 0, \"view_id\": \"crook\"}",
        "no castle can look like it"
    )]
    [InlineData(
        "wave_config",
        "{\"id\": \"Crossbowman\", \"view_id\": \"crook\"}",
        "{\"id\": 14, \"view_id\": \"crook\"}",
        "no enemy is a Crossbowman"
    )]
    [InlineData(
        "shop_config",
        "\"reward_type\": \"Chest\"",
        "\"reward_type\": 13",
        "shop_config.json:3: a reward of an unknown kind"
    )]
    [InlineData(
        "shop_config",
        "\"name\": \"chest_3\"",
        "\"name\": \"chest_3\", \"real_on\": true, \"iap\": \"x\"",
        "shop_config.json:3: chests are sold for game currency only"
    )]
    [InlineData("shop_config", "\"id\": 2,", "\"id\": 1,", "shop_config.json:3: the id 1 stands twice")]
    [InlineData("shop_config", "\"id\": 2,", "\"id\": 101,", "shop_config.json:4: the ids of the shop go from 1 to 99")]
    [InlineData(
        "quests_config",
        "\"quest_type\": \"KillAnyEnemy\",",
        "\"quest_type\": 3,",
        "quests_config.json:5: the quest QUEST_KILLS cannot be built"
    )]
    [InlineData(
        "quests_config",
        "\"reward_type\": \"BattlePassExperience\"",
        "\"reward_type\": 3",
        "quests_config.json:2: a reward of an unknown kind"
    )]
    [InlineData(
        "quests_config",
        "\"currency\": \"Hard\"",
        "\"currency\": 9",
        "quests_config.json:9: a CurrencyReward of what there is not"
    )]
    [InlineData("wave_config", "[\"None\"", "[3", "wave_config.json:19: there is no obstacle 3")]
    [InlineData("wave_config", "\"None\"],", "\"None\", 1],", "no point 5 on lane 0 for its Swamp")]
    [InlineData(
        "wave_config",
        "\"shorter_lines\": [5",
        "\"shorter_lines\": [50",
        "can be shorter by 50, only by 0 to 12"
    )]
    [InlineData("wave_config", "\"lines_count\": 3", "\"lines_count\": 2", "3 lanes with castles in place of 2")]
    [InlineData("wave_config", "\"steps\": [{\"id\": \"Fast\"", "\"steps\": [{\"id\": 0", "no enemy is a Castle")]
    [InlineData("wave_config", "\"view_id\": \"crook\"", "\"view_id\": \"nobody\"", "there is no enemy nobody")]
    [InlineData(
        "battle_reward_config",
        "1800, 10800],\n  \"speed_x2_cost\": [10, 40]",
        "],\n  \"speed_x2_cost\": []",
        "no time is for sale"
    )]
    [InlineData("upgrade_heroes_config", "\"key\": \"damage\"", "\"key\": \"health\"", "stands twice")]
    [InlineData("prop_categories_config", "\"defence\"", "\"attack\"", "stands twice")]
    [InlineData("main_config", "\"UpgradeProperty\"", "\"GoldPack_1\"", "no price in crystals")]
    public void A_fault_is_told_with_its_file_and_line(string file, string was, string now, string fault)
    {
        var changed = Path.Combine("balance", file + ".json");
        var text = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", changed));
        var place = text.IndexOf(was, StringComparison.Ordinal);
        Directory.CreateDirectory(Path.Combine(folder, "balance"));
        File.WriteAllText(Path.Combine(folder, changed), text[..place] + now + text[(place + was.Length)..]);
        using var game = new Context(new() { Profile = folder });
        Templates.Know(typeof(BalanceCheck).Assembly);
        BalanceCheck.Add(PassesCheck.Run);

        Assert.Contains(fault, string.Join('\n', Check.Run("balance")));
    }

    [Fact]
    public void A_file_outside_the_balance_shares_its_ids_and_rules()
    {
        using var game = new Context(new());
        Templates.Know(typeof(BalanceCheck).Assembly);
        BalanceCheck.Add(goods =>
        {
            goods.Item("params/pass.json", 1);
            goods.Reward("params/pass.json", JsonNode.Parse("""[{"type": 1, "tier": 1}, {"type": 1, "tier": 9}]""")!);
        });

        Assert.Equal(
            ["a ChestReward of what there is not", "the id 1 stands twice, first in balance/shop_config.json"],
            Check.Run("balance").Select(f => f.Text).Order()
        );
    }

    [Theory]
    [InlineData("""{ "amount": 50 }""", typeof(CurrencyReward))]
    [InlineData("""{ "reward_type": 1, "tier": 3 }""", typeof(ChestReward))]
    [InlineData("""{ "reward_type": 12, "key": "post" }""", typeof(BuildingReward))]
    [InlineData("""{ "reward_type": 14 }""", null)]
    public void A_reward_reads_as_the_record_of_its_kind(string json, Type? record)
    {
        var reward = JsonSerializer.Deserialize<BaseReward>(json, Config<ShopConfig>.Settings);

        Assert.Equal(record, reward?.GetType());
    }

    [Fact]
    public void Absent_keys_leave_the_defaults_and_an_empty_text_gives_no_model()
    {
        var step = Config<MapsDataConfig>
            .FromJson("""{ "$type": "x", "locations": [{ "waves": [{ "steps": [{ "id": 5 }] }] }] }""")!
            .Locations[0]
            .Waves[0]
            .Steps[0];

        Assert.Equal((.1f, 0), (step.SpawnDelay, step.LineProbability.Count));
        Assert.Null(ManaConfig.FromJson(" \n"));
        Assert.Equal(
            2,
            UpgradeHeroesConfig.FromJson("""{"upgrade_heroes":[{"buy_price":2.5}]}""")!.HeroesUpgradeData[0].BuyPrice
        );
    }

    [Theory]
    [InlineData("health")]
    [InlineData("aa9ac59fb5c144b7b6d041ace1e1d10c")]
    public void A_property_goes_by_its_name_or_its_key(string text)
    {
        var stat = JsonSerializer.Deserialize<StatChangeData>(
            $$"""{ "key": "{{text}}" }""",
            Config<ShopConfig>.Settings
        )!;

        Assert.Equal(UnitPropertyKeys.health, stat.Key);
    }

    /// <summary>Servers know cards by their ids and kinds by their numbers.</summary>
    [Fact]
    public void A_sent_balance_with_ids_is_the_same_as_ours_with_names()
    {
        using var game = new Context(new());
        var decks = BalanceFile.All.Single(file => file.Model == typeof(DeckEnemiesConfig));
        var chests = BalanceFile.All.Single(file => file.Model == typeof(ChestsConfig));

        Same(decks, ("\"finch\"", $"\"{CardKeys.Finch}\""), ("\"guard\"", $"\"{CardKeys.Guard}\""));
        Same(chests, ("\"finch\"", $"\"{CardKeys.Finch}\""), ("\"Hero\"", "2"), ("\"Hard\"", "1"), ("\"Epic\"", "1"));

        static void Same(BalanceFile file, params (string Name, string Id)[] words)
        {
            var shipped = Assets.Find(BalanceFile.PathOf(file.Name))!.Text;
            var sent = words.Aggregate(shipped, (text, word) => text.Replace(word.Name, word.Id));
            file.CheckDownloaded(sent);

            Assert.NotEqual(shipped, sent);
            Assert.Equal(Text(file.Load()), Text(file.Parse(sent)));
            Assert.Contains(CardKeys.Finch, Text(file.Load()));
        }

        static string Text(object model) => JsonSerializer.Serialize(model, model.GetType(), MainConfig.Settings);
    }

    [Theory]
    [InlineData("[10, 20, 30]", "10 20 30")]
    [InlineData("[[5]]", "5")]
    [InlineData("[2.5, 3.5, \"7\", null, \"x\"]", "2 4 7 0 0")]
    [InlineData("[[5, 3]]", "One value belongs here, not 2.")]
    public void A_trigger_reads_one_value_a_phase(string count, string expected)
    {
        var task = JsonSerializer.Deserialize<TriggerData>(
            $$"""{ "id": "a", "count": {{count}} }""",
            QuestsConfig.Settings
        );

        string read;
        try
        {
            read = string.Join(' ', task.ConvertArrayTo<int>()!);
        }
        catch (ArgumentException e)
        {
            read = e.Message;
        }

        Assert.Equal(expected, read);
    }
}
