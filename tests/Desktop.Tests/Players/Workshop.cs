using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Labs;

namespace Vendral.Desktop.Tests.Players;

/// <summary>How a player makes his troupe and his castle stronger.</summary>
sealed class Workshop(Visit visit, Hand hand, LivingPlayer player)
{
    /// <summary>By so many levels a new card may lie behind one that is in the deck twice.</summary>
    const double Variety = 1.5;

    static readonly (string Name, UnitPropertyCategoryKey Key)[] castleTabs =
    [
        ("attack", UnitPropertyCategoryKeys.attack),
        ("defence", UnitPropertyCategoryKeys.defence),
        ("economy", UnitPropertyCategoryKeys.economy),
    ];

    /// <summary>Rare cards that brought no luck: for him they are worth no more than their level.</summary>
    readonly HashSet<string> disappointing = [];

    public List<HeroSaveData> Deck =>
        [.. visit.State.SlotsState.HeroesSlots.Select(slot => Heroes.GetSaveData(slot.Key)).OfType<HeroSaveData>()];

    /// <summary>The cards of the deck and the castle's shot and walls, with their levels.</summary>
    public string Troupe =>
        string.Join(' ', Deck.Select(hero => $"{NameOf(hero.Key)} {hero.Level}"))
        + $", castle {LevelOf(UnitPropertyKeys.damage)} {LevelOf(UnitPropertyKeys.health)}";

    public IEnumerable<string> Cards => Heroes.OwnedKeys.Select(NameOf);

    static HeroesManager Heroes => Visit.Get<HeroesManager>();
    double Gold => visit.State.CurrenciesState.GetCurrency(CurrencyType.Soft).Value;
    double Crystals => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard).Value;

    /// <summary>For a card of the deck that could rise, if only there were the gold.</summary>
    double Savings =>
        Deck.Where(Heroes.HasCardsToUpgrade)
            .Select(hero => (double)Heroes.GetUpgradePrice(hero.Key))
            .DefaultIfEmpty()
            .Min();

    public void Work()
    {
        if (hand.Shows("heroesButton/counter") || NextCard != null || BetterCard != null)
            MendTroupe();
        if (hand.Shows("castleButton/counter"))
            MendCastle();
    }

    /// <summary>After a day of defeats he blames the weakest of his rare cards.</summary>
    public void Doubt()
    {
        var rare = Deck.Where(hero => Charm(hero.Key) > 0 && !disappointing.Contains(hero.Key));
        if (rare.MinBy(hero => hero.Level) is { } hero)
            disappointing.Add(hero.Key);
    }

    /// <summary>A new one that his crystals pay.</summary>
    string? NextCard =>
        Heroes.MissingKeys.Where(key => Heroes.NewCard(key)?.Price.Value <= Crystals).MaxBy(Heroes.GetBuyPrice);

    /// <summary>Those of the deck come first, then what is cheap.</summary>
    HeroSaveData? NextRise =>
        Heroes
            .HeroesState.HeroesOpen.Where(Heroes.CanUpgrade)
            .Where(hero => Deck.Contains(hero) || Heroes.GetUpgradePrice(hero.Key) < (Gold - Savings) / 2)
            .OrderByDescending(Deck.Contains)
            .ThenBy(hero => Heroes.GetUpgradePrice(hero.Key))
            .FirstOrDefault();

    /// <summary>A card that should be in the deck, and the place of the one that makes room for it.</summary>
    (string Key, int Slot)? BetterCard
    {
        get
        {
            var slots = visit.State.SlotsState.HeroesSlots;
            var others = Heroes.OwnedKeys.Where(key => !Heroes.HeroIsSelect(key)).OrderByDescending(Worth);
            foreach (var key in others)
            {
                var kind = KindOf(key);
                var isMissing = Count(kind) < WantedOf(kind);
                var worst = slots
                    .Where(slot =>
                        KindOf(slot.Key) is var other && (isMissing ? Count(other) > WantedOf(other) : other == kind)
                    )
                    .MinBy(WorthInDeck);
                if (worst != null && (isMissing || WorthInDeck(worst) < Worth(key)))
                    return (key, slots.IndexOf(worst));
            }
            return null;

            int Count(ClassType kind) => slots.Count(slot => KindOf(slot.Key) == kind);

            double WorthInDeck(SlotSaveData slot) =>
                Worth(slot.Key) - (slots.Count(other => other.Key == slot.Key) > 1 ? Variety : 0);
        }
    }

    /// <summary>A spell, a tower, or one who fights.</summary>
    static ClassType KindOf(string key) =>
        HeroCard.Find(key)?.Blueprint.MainClass is (ClassType.Skill or ClassType.ProtectiveTower) and var kind
            ? kind
            : ClassType.None;

    static int WantedOf(ClassType kind) => kind == ClassType.None ? 6 : 1;

    double Worth(string key) => (Heroes.GetSaveData(key)?.Level ?? 0) + (disappointing.Contains(key) ? 0 : Charm(key));

    /// <summary>Rare cards are worth some levels more.</summary>
    static double Charm(string key) =>
        HeroCard.LookOf(key).Rarity switch
        {
            RaritySlot.Epic => 2,
            RaritySlot.Legendary => 4,
            _ => 0,
        };

    static string NameOf(string key) => HeroCard.Find(key)!.Figure.Id;

    void MendTroupe()
    {
        hand.TryClick("heroesButton", .6f);
        if (hand.Sees("almanacButton"))
            player.Diary.Meet("almanac");
        if (hand.Sees("postsButton"))
            player.Diary.Meet("watch posts");
        while (NextCard is { } key && Buy(key)) { }
        while (NextRise is { } hero && Raise(hero)) { }
        while (BetterCard is var (key, slot) && Choose(key, slot)) { }
        if (hand.Shows("postsBadge") && hand.TryClick("postsButton", .6f))
            RaiseStars();
        player.GoHome();
    }

    bool Buy(string key)
    {
        var name = NameOf(key);
        var isDone =
            hand.TryClickInList($"lockedContent/{name}", .4f)
            && hand.TryClick("selectPanel/buyButton", .6f)
            && hand.TryClick("heroInfo/buyButton", .6f);
        hand.TryClick("confirmation/okButton", .6f);
        isDone &= Heroes.CheckOpenHero(key);
        // the newcomer introduces himself
        if (isDone)
            player.Reach("his page", () => hand.Sees("heroInfo/closeButton"));
        return Close("heroInfo", isDone, $"{name} cannot be bought");
    }

    bool Raise(HeroSaveData hero)
    {
        var (level, name) = (hero.Level, NameOf(hero.Key));
        var isDone = OpenPanel(hero.Key) && hand.TryClick("selectPanel/upgradeButton", .6f) && hero.Level == level + 1;
        if (isDone)
            player.Diary.Today.Rise("cards");
        return Close("heroInfo", isDone, $"{name} cannot be raised from {level}");
    }

    bool Choose(string key, int slot)
    {
        var name = NameOf(key);
        if (OpenPanel(key) && hand.TryClick("selectPanel/chooseButton", .3f))
            hand.Click(visit.Stage[$"teamContainer/slots[{slot}]"]);
        return Close("", visit.State.SlotsState.HeroesSlots[slot].Key == key, $"{name} cannot be chosen");
    }

    void RaiseStars()
    {
        var towers = Visit.Get<BuildingsManager>();
        while (towers.OwnedKeys.FirstOrDefault(towers.CanRise) is { } key)
        {
            var (stars, name) = (towers.GetSaveData(key)!.Tier, NameOf(key));
            var isDone =
                OpenPanel(key, "hubTowersPage")
                && hand.TryClick("selectPanel/upgradeButton", .6f)
                && towers.GetSaveData(key)!.Tier == stars + 1;
            if (isDone)
                player.Diary.Today.Rise("stars");
            if (!Close("towerInfo", isDone, $"{name} cannot get a star"))
                return;
        }
    }

    /// <summary>Who has just joined offers himself, and a tap would close his panel. Another's may lie over the card.</summary>
    bool OpenPanel(string key, string page = "hubHeroesPage")
    {
        if (visit.Stage.Find($"{page}/selectPanel")?.Need<SelectPanel>().Key == key)
            return true;
        hand.TryClick($"{page}/selectPanel/item", .2f);
        return hand.TryClickInList($"{page}/openContent/{NameOf(key)}", .4f);
    }

    bool Close(string page, bool isDone, string fault)
    {
        if (!isDone)
            player.Diary.Complain($"{fault} ({hand.Trail})");
        hand.TryClick($"{page}/closeButton", .6f);
        return isDone;
    }

    void MendCastle()
    {
        hand.TryClick("castleButton", .6f);
        if (hand.Sees("bonusesButton"))
            player.Diary.Meet("bonuses");
        if (hand.Sees("labTab"))
            player.Diary.Meet("laboratory");
        foreach (var (tab, key) in castleTabs)
        {
            hand.TryClick($"hubCastlePage/{tab}");
            while (Affordable is { } row)
            {
                var level = LevelOf(row.PropertyKey);
                hand.ScrollTo(row.Button.Node);
                hand.Click(row.Button.Node);
                if (LevelOf(row.PropertyKey) <= level)
                {
                    player.Diary.Complain($"the castle's {row.Node.Name} cannot be raised from {level}");
                    break;
                }
                player.Diary.Today.Rise("castle");
            }
            if (
                visit.State.MetaState.CategoriesInfo.GetCategory(key) is { IsMaxLevel: false } category
                && category.Price.Value <= (Gold - Savings) / 2
                && hand.TryClickInList("categoryContainer/upgradeButton", .6f)
            )
                player.Diary.Today.Rise("castle");
        }
        if (hand.TryClick("labTab"))
            BeginLab();
        player.GoHome();
    }

    /// <summary>One learns at a time.</summary>
    void BeginLab()
    {
        var labs = Scenes.All.SelectMany(scene => scene.Below<LabItem>()).ToList();
        var next = labs.Where(lab => lab.Model.IsAvailableUpgrade && lab.Model.PriceNextLevel <= (Gold - Savings) / 2)
            .MinBy(lab => lab.Model.PriceNextLevel);
        if (next == null || labs.Exists(lab => lab.IsLearnState))
            return;
        hand.TryClickInList($"{next.Node.Name}/payButton", .6f);
        if (next.IsLearnState)
            player.Diary.Today.Rise("labs");
        else
            player.Diary.Complain($"{next.Node.Name} does not begin");
    }

    UpgradePropertyItem? Affordable =>
        Scenes
            .All.SelectMany(scene => scene.Below<UpgradePropertyItem>())
            .Where(row =>
                visit.State.MetaState.PropertiesInfo.GetProperty(row.PropertyKey) is { IsMaxLevel: false } property
                && property.Price.Value <= (Gold - Savings) / 2
            )
            .FirstOrDefault();

    int LevelOf(UnitPropertyKey key) => visit.State.MetaState.PropertiesInfo.GetProperty(key).Needed().Level;
}
