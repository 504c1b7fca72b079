using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;
using Vendral.GameCore.Shell;

namespace Vendral.Game.Checks;

/// <summary>Finds what the balance files say wrongly, each alone and about each other.</summary>
public sealed class BalanceCheck
{
    /// <summary>Those above belong to passes and offers.</summary>
    const int LastShopId = 99;

    /// <summary>Far beyond all that is sold, and well within what the game can reckon with.</summary>
    const double MostOfAnything = 1e12;

    const int MostPlacesForChests = 5;
    const int MostLots = 100;

    /// <summary>More enemies of one step than a wave could send in a battle.</summary>
    const int MostInStep = 1000;

    /// <summary>Where -1 has a meaning: before the first act, without end, any rarity.</summary>
    static readonly string[] belowNothing =
    [
        "location_index",
        "trigger_location_index",
        "battle_speed_location_index",
        "condition_open_location",
        "max_count",
        "card_slots",
        "rarity",
        "chests_queue",
    ];

    readonly Func<string, string> textOf;
    readonly Action<Fault> report;
    readonly Dictionary<Type, object> models = [];
    readonly List<(string Path, JsonNode Json)> rewards = [];
    readonly GoodsCheck goods;
    bool hasFaults;

    BalanceCheck(Func<string, string> textOf, Action<Fault> report) =>
        (this.textOf, this.report, goods) = (textOf, report, new(models, textOf, report));

    /// <param name="sellers">Each hands over the items and rewards of a file that is not part of the balance.</param>
    public static void Add(params Action<GoodsCheck>[] sellers) =>
        Check.Add(
            "balance",
            report =>
            {
                var check = new BalanceCheck(Shipped, report);
                foreach (var file in BalanceFile.All)
                    check.Read(file, file.Text, isStrict: true);
                check.Run(sellers);
                check.Phases();
                check.Levels();
            }
        );

    /// <summary>
    /// The door for all that is sent: throws where the files are wrong, or contradict each other or what was shipped
    /// beside them.
    /// </summary>
    /// <param name="texts">Balance and parameters, by the names of their files.</param>
    public static async Task CheckDownloaded(IReadOnlyDictionary<string, string> texts)
    {
        var faults = new List<Fault>();
        // the lines are those of the shipped files
        var check = new BalanceCheck(TextOf, fault => faults.Add(fault with { Line = 0 }));
        var all = BalanceFile.All.ToDictionary(file => file, file => TextOf(BalanceFile.PathOf(file.Name)));
        await Background.Run(() =>
        {
            foreach (var (file, text) in all)
            {
                if (Sent(BalanceFile.PathOf(file.Name)) != null)
                    file.CheckDownloaded(text);
                check.Read(file, text, isStrict: false);
            }
            return check;
        });
        FeaturesCheck.RunSent(texts, faults.Add);
        check.Run(GameChecks.Sellers);
        if (faults.Count > 0)
            throw new ContentException(faults);

        string TextOf(string path) => Sent(path) ?? Shipped(path);

        // one file goes by its bare name
        string? Sent(string path) =>
            texts.GetValueOrDefault(Path.GetFileName(path))
            ?? texts.GetValueOrDefault(Path.GetFileNameWithoutExtension(path));
    }

    static string Shipped(string path) => Assets.Find(path)?.Text ?? "";

    void Read(BalanceFile file, string text, bool isStrict)
    {
        try
        {
            models[file.Model] = file.Parse(
                text,
                reward => rewards.Add((BalanceFile.PathOf(file.Name), reward)),
                isStrict
            );
        }
        catch (ContentException e)
        {
            foreach (var fault in e.Faults)
                report(fault);
        }
    }

    void Run(Action<GoodsCheck>[] sellers)
    {
        if (models.Count < BalanceFile.All.Count)
            return;
        foreach (var file in BalanceFile.All)
            Values(file.Name, Json.Parse(textOf(BalanceFile.PathOf(file.Name))));
        // what follows would stumble over a hole in a list
        if (hasFaults)
            return;
        Lists();
        Ids();
        Units();
        Buildings();
        Storyline();
        Battles();
        Chests();
        Shop();
        Quests();
        Arena();
        foreach (var (path, json) in rewards)
            goods.Reward(path, json);
        foreach (var seller in sellers)
            seller(goods);
    }

    /// <summary>Prices, times, amounts and weights begin at nothing, and no list has holes.</summary>
    void Values(string file, JsonNode? value, string name = "")
    {
        if (value is JsonObject record)
            foreach (var (key, member) in record)
                Values(file, member, key);
        else if (value is JsonArray list)
            foreach (var entry in list)
            {
                Need(entry != null, file, name, $"an entry of \"{name}\" is missing");
                Values(file, entry, name);
            }
        else if (value?.GetValueKind() == JsonValueKind.Number)
        {
            var least = belowNothing.Contains(name) ? -1 : 0;
            var number = value.GetValue<double>();
            Need(number >= least && number <= MostOfAnything, file, name, $"\"{name}\" cannot be {number}");
        }
    }

    /// <summary>What is looked up in them must be found.</summary>
    void Lists()
    {
        Filled(TrzaFilenames.WaveConfig, "locations", Get<MapsDataConfig>().Locations);
        Filled(TrzaFilenames.ArenaConfig, "leagues", Get<ArenaConfig>().LeaguesData);
        Filled(TrzaFilenames.DeckEnemiesConfig, "decks", Get<DeckEnemiesConfig>().Decks);
        Filled(TrzaFilenames.ManaConfig, "mana_upgrade", Get<ManaConfig>().ManaUpgradeLevels);
        Filled(TrzaFilenames.ChestsConfig, "chests_queue", Get<ChestsConfig>().ChestsQueue);
        Filled(TrzaFilenames.ChestsConfig, "tutor_chest", Get<ChestsConfig>().TutorialChests);
        Filled(TrzaFilenames.MainConfig, "currency_rate", Get<MainConfig>().CurrencyRates);
        var offline = Get<OfflineConfig>();
        Filled(TrzaFilenames.OfflineConfig, "gold_count_rewards", offline.GoldCountRewards);
        if (Comes(offline.CountTickForKey))
            Filled(TrzaFilenames.OfflineConfig, "key_count_rewards", offline.KeyCountRewards);
        if (Comes(offline.CountTickForCard))
        {
            Filled(TrzaFilenames.OfflineConfig, "card_count_rewards", offline.CardCountRewards);
            Filled(TrzaFilenames.OfflineConfig, "cards_rarity_per_location", offline.CardsRarityPerLocation);
        }
        var main = Get<MainConfig>();
        Need(
            main.CrystalsPaidPropertyUpgrade.Chance <= 0
                || main.CrystalsToGoldCoefficients.Exists(c => c.Type == TypeOfCrystalsCoefficient.UpgradeProperty),
            TrzaFilenames.MainConfig,
            "crystals_to_gold_coeffs",
            "without UpgradeProperty the castle's levels have no price in crystals"
        );
        // it would never catch up with the time
        Need(offline.TickDuration > 0, TrzaFilenames.OfflineConfig, "tick_duration", "a tick takes no time");
        Need(
            Get<HubConfig>().miningConfig.levelData.softTickSizeTime > 0,
            TrzaFilenames.HubConfig,
            "softTickSizeTime",
            "a tick takes no time"
        );

        void Filled<T>(string file, string name, IReadOnlyCollection<T> list) =>
            Need(list.Count > 0, file, name, $"\"{name}\" is empty");

        bool Comes(List<int> ticks) => ticks.Exists(tick => tick > 0 && tick <= offline.TickAmount);
    }

    /// <summary>Only the first row of an id would ever be found.</summary>
    void Ids()
    {
        var heroes = Get<UpgradeHeroesConfig>().HeroesUpgradeData;
        var towers = Get<UpgradeMetaBuildingsConfig>().UpgradeData;
        Once(TrzaFilenames.CardsConfig, Get<CardsConfig>().Cards.Select(c => c.Key));
        Once(TrzaFilenames.UpgradeHeroesConfig, heroes.Select(r => r.Id));
        Once(TrzaFilenames.UpgradeBuildingsConfig, Get<UpgradeBuildingsConfig>().Buildings.Select(b => b.Id));
        Once(TrzaFilenames.UpgradeMetaBuildingsConfig, towers.Select(b => b.Id));
        Once(TrzaFilenames.PropertiesUpgradeConfig, Get<UpgradePropertiesConfig>().properties.Select(p => $"{p.Key}"));
        Once(
            TrzaFilenames.PropertiesCategoriesConfig,
            Get<UpgradeCategoriesConfig>().categories.Select(c => $"{c.Key}")
        );
        Once(TrzaFilenames.WaveConfig, Get<MapsDataConfig>().Locations.Select(l => l.Id));
        Once(TrzaFilenames.DeckEnemiesConfig, Get<DeckEnemiesConfig>().Decks.Select(d => $"{d.Id}"));
        Once(TrzaFilenames.ManaConfig, Get<ManaConfig>().ManaUpgradeLevels.Select(l => $"{l.Id}"));

        void Once(string file, IEnumerable<string> ids)
        {
            foreach (var (id, count) in ids.CountBy(id => id))
                Need(count == 1, file, id, $"the id {CardKeys.NameOf(id)} stands twice");
        }
    }

    void Units()
    {
        StatsOnce(TrzaFilenames.UpgradeHeroesConfig, Get<UpgradeHeroesConfig>().HeroesUpgradeData);
        StatsOnce(TrzaFilenames.UpgradeMetaBuildingsConfig, Get<UpgradeMetaBuildingsConfig>().UpgradeData);
        var rows = Get<UpgradeHeroesConfig>().HeroesUpgradeData.Where(r => r.HasLevels).Select(r => r.Id).ToHashSet();
        foreach (var card in Get<CardsConfig>().Cards)
        {
            Need(rows.Contains(card.Key), TrzaFilenames.CardsConfig, card.Key, $"{card.Name} has no levels");
            Need(Enum.IsDefined(card.Rarity), TrzaFilenames.CardsConfig, card.Key, $"{card.Name} has no known rarity");
        }
        foreach (var skin in Get<MapsDataConfig>().Locations.SelectMany(l => l.Skins))
            Need(skin.Type != ClassType.Castle, TrzaFilenames.WaveConfig, skin.ViewId, "no castle can look like it");

        void StatsOnce(string file, List<UpgradeData> rows)
        {
            foreach (var row in rows)
            foreach (var level in row.StatsUpgradeData.FlatStatChanges)
            foreach (var (key, count) in level.Stats.CountBy(stat => stat.Key))
                Need(
                    count == 1,
                    file,
                    row.Id,
                    $"level {level.Level} of {CardKeys.NameOf(row.Id)}: {UnitPropertyKeys.NameOf(key)} stands twice"
                );
        }
    }

    void Buildings()
    {
        foreach (var building in Get<UpgradeBuildingsConfig>().Buildings)
        {
            var card = Get<UpgradeHeroesConfig>().HeroesUpgradeData.Find(r => r.Id == building.Id)?.GetStats(1) ?? [];
            Need(
                building.Levels.SelectMany(l => l.Stats).All(s => card.ContainsKey(s.Key)),
                TrzaFilenames.UpgradeBuildingsConfig,
                building.Id,
                "a factor for a stat that its card lacks"
            );
        }
    }

    void Storyline()
    {
        foreach (var location in Get<MapsDataConfig>().Locations)
        {
            void Wrong(bool fine, string text) => Need(fine, TrzaFilenames.WaveConfig, location.ViewId, text);

            Wrong(int.TryParse(location.Id, out _), "the id must be a whole number");
            Wrong(location.Waves.Count > 0, "the location has no waves");
            Wrong(location.Obstacles.Length == location.LinesCount, "there must be a row of obstacles for each lane");
            foreach (var step in location.Waves.SelectMany(w => w.Steps))
            {
                Wrong(step.Count <= MostInStep, $"a step of {step.Count} enemies");
                Wrong(
                    step.LineProbability.Count == 0
                        || step.LineProbability.Count <= location.LinesCount && step.LineProbability.Sum() > 0,
                    "\"line_prob\" must choose among the lanes that there are"
                );
            }
        }
    }

    /// <summary>No battle could begin where it would be refused then.</summary>
    void Battles()
    {
        var data = new DataSet("config", "blueprints");
        if (data.Get<BlueprintsConfig>() is not { } blueprints || data.Get<LocationsViewConfig>() is not { } stages)
            return;
        var needs = new BattleNeeds(blueprints, Get<UpgradeHeroesConfig>(), Need);
        foreach (var act in Get<MapsDataConfig>().Locations)
        {
            var lanes = LocationController.CountPoints(stages.Find(act.ViewId).Asset);
            needs.CheckAct(act, lanes);
            foreach (var wave in act.Waves)
                needs.CheckWave(act, wave, lanes);
        }
        var decks = Get<DeckEnemiesConfig>();
        foreach (var deck in decks.Decks.Append(decks.TutorialDeck))
            needs.CheckDeck(deck);
        Need(Get<SlotsConfig>().CountSlot > 0, TrzaFilenames.SlotsConfig, "count_slots", "the deck has no place");
        foreach (var level in Get<ManaConfig>().ManaUpgradeLevels)
            Need(
                level is { Capacity: > 0, RegenCount: > 0 },
                TrzaFilenames.ManaConfig,
                "mana_upgrade",
                $"with the mana of level {level.Id} no card could be played"
            );
        var speed = Get<BattleRewardConfig>();
        Need(
            speed.SpeedX2Cost.Count == speed.SpeedX2Time.Length,
            TrzaFilenames.BattleRewardConfig,
            "speed_x2_time",
            "there must be as many prices as times"
        );
        Need(
            !speed.UseSpeedX2Timer || speed.SpeedX2Time.Length > 0,
            TrzaFilenames.BattleRewardConfig,
            "use_speed_x2_time",
            "no time is for sale"
        );
    }

    void Chests()
    {
        var config = Get<ChestsConfig>();
        Need(
            config.ChestsCount is >= 1 and <= MostPlacesForChests,
            TrzaFilenames.ChestsConfig,
            "slots_count",
            $"the main menu has room for 1 to {MostPlacesForChests} chests"
        );
        Need(
            config.LotsOfMissingCard is >= 1 and <= MostLots,
            TrzaFilenames.ChestsConfig,
            "lots_of_missing_card",
            $"a card has 1 to {MostLots} lots"
        );
        // a lower one stands for a win without a chest
        var queue = config.ChestsQueue.Where(tier => tier > 0);
        foreach (var tier in queue.Append(ChestsConfig.FreeTier).Append(ChestsConfig.ExtraWinTier).Distinct())
            Need(goods.HasChest(tier), TrzaFilenames.ChestsConfig, "chests", $"there is no chest of tier {tier}");
        foreach (var chest in config.Chests.Concat(config.TutorialChests))
        foreach (var rarity in chest.CardSlots.Append(RaritySlot.Common).Distinct())
            Need(
                rarity == RaritySlot.AnyRarity || chest.RarityDescriptions.Exists(r => r.Rarity == rarity),
                TrzaFilenames.ChestsConfig,
                chest.TitleKey,
                $"the chest does not say how many {rarity} cards it gives"
            );
    }

    void Shop()
    {
        var items = Get<ShopConfig>().ShopItems;
        foreach (var item in items)
        {
            void Wrong(bool fine, string text) => Need(fine, TrzaFilenames.ShopConfig, item.Name ?? "", text);

            var chests = item.Awards.Count(a => a is ChestReward);
            goods.Item(BalanceFile.PathOf(TrzaFilenames.ShopConfig), item.id);
            Wrong(item.id is >= 1 and <= LastShopId, $"the ids of the shop go from 1 to {LastShopId}");
            Wrong(chests == 0 || chests == item.Awards.Count, "an item awards either chests or other things");
            // the player would pay crystals and money
            Wrong(chests == 0 || !item.RealPurchaseOn, "chests are sold for game currency only");
            Wrong(
                item.CurrencyType != CurrencyType.None && Enum.IsDefined(item.CurrencyType),
                $"there is no currency {item.CurrencyType}"
            );
            Wrong(!item.RealPurchaseOn || item.Iap != null, "the store's name of the product is missing");
            Wrong(item.IsWhole, "who pays for it gets nothing");
            Wrong(item.Icon == null || new AddressableSprite(item.Icon).Exists(), $"there is no picture {item.Icon}");
        }
        foreach (var item in Get<ShopConfig>().Withdrawn)
        {
            goods.Item(BalanceFile.PathOf(TrzaFilenames.ShopConfig), item.id);
            Need(item.Iap != null, TrzaFilenames.ShopConfig, "withdrawn", "the store's name of the product is missing");
            Need(item.IsWhole, TrzaFilenames.ShopConfig, item.Iap ?? "", "who has paid for it would get nothing");
        }
        var free = Get<ShopConfig>().FreeShopItems;
        foreach (var gift in free.Items.Concat(free.AdsItems).Concat(free.SubItems))
            Need(gift.Award != null, TrzaFilenames.ShopConfig, gift.Id, "this gift awards nothing");
    }

    void Arena()
    {
        var arena = Get<ArenaConfig>();
        foreach (var (index, league) in arena.LeaguesData.Index())
            Need(
                league.League == index + 1 && league.Points > (index > 0 ? arena.LeaguesData[index - 1].Points : 0),
                TrzaFilenames.ArenaConfig,
                "leagues",
                $"league {league.League}: they count from 1, and each ends beyond the one before"
            );
        if (arena.EnergyItem is { } item)
            goods.Item(BalanceFile.PathOf(TrzaFilenames.ArenaConfig), item.id);
    }

    void Quests()
    {
        var config = Get<QuestsConfig>();
        foreach (var period in Enum.GetValues<QuestPeriodType>())
            QuestsFactory.Create(
                period,
                config.Of(period),
                null,
                (id, why) => Need(false, TrzaFilenames.QuestsConfig, id, $"the quest {id} cannot be built: {why}")
            );
    }

    /// <summary>
    /// Each phase of a quest should pay something. A file from a server is not refused for this, since no player is
    /// harmed.
    /// </summary>
    void Phases()
    {
        if (models.GetValueOrDefault(typeof(QuestsConfig)) is not QuestsConfig config)
            return;
        var entries = Enum.GetValues<QuestPeriodType>().SelectMany(period => config.Of(period) ?? []);
        foreach (var task in entries.SelectMany(entry => entry.AvailableTriggers.Tasks))
            Need(
                task.Rewards?.Count >= task.TriggerValue?.Length,
                TrzaFilenames.QuestsConfig,
                task.Id,
                $"the quest {task.Id} has fewer rewards than phases"
            );
    }

    /// <summary>
    /// Cards grow by the same factor with each level, so a slip among their many numbers falls out of its row. It harms no
    /// player either.
    /// </summary>
    void Levels()
    {
        Look<UpgradeHeroesConfig>(TrzaFilenames.UpgradeHeroesConfig, config => config.HeroesUpgradeData);
        Look<UpgradeMetaBuildingsConfig>(TrzaFilenames.UpgradeMetaBuildingsConfig, config => config.UpgradeData);

        void Look<T>(string file, Func<T, List<UpgradeData>> cards)
            where T : class
        {
            foreach (var card in models.GetValueOrDefault(typeof(T)) is T config ? cards(config) : [])
            foreach (
                var row in from level in card.StatsUpgradeData.FlatStatChanges
                from stat in level.Stats
                where stat.Type != StatKeys.Price && stat.BaseValue > 0
                group (level.Level, Value: (double)stat.BaseValue) by UnitPropertyKeys.NameOf(stat.Key)
            )
            foreach (var (level, value, usual) in Strays([.. row]))
                Need(
                    false,
                    file,
                    card.Id,
                    $"{row.Key} of {CardKeys.NameOf(card.Id)} is {value} at level {level}, where its row leads to about {usual:0}"
                );
        }
    }

    /// <summary>Those that lie further from a steady growth than rounding explains.</summary>
    static IEnumerable<(int Level, double Value, double Usual)> Strays((int Level, double Value)[] row)
    {
        if (row.Length < 4)
            return [];
        var growth = Middle(
            row.Zip(row.Skip(1), (a, b) => Math.Pow(b.Value / a.Value, 1d / Math.Max(1, b.Level - a.Level)))
        );
        var first = Middle(row.Select(entry => entry.Value / Math.Pow(growth, entry.Level)));
        return from entry in row
            let usual = first * Math.Pow(growth, entry.Level)
            where Math.Abs(entry.Value - usual) > 1 + usual / 50
            select (entry.Level, entry.Value, usual);

        static double Middle(IEnumerable<double> values) => values.Order().ToList() is var all ? all[all.Count / 2] : 0;
    }

    T Get<T>() => (T)models[typeof(T)];

    /// <summary>Reports a fault at the first line that has the word.</summary>
    void Need(bool fine, string file, string word, string text)
    {
        if (fine)
            return;
        hasFaults = true;
        report(BalanceFile.FaultAt(file, textOf(BalanceFile.PathOf(file)), word, text));
    }
}
