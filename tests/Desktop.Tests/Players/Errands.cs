using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.Roulette.Views;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Tests.Players;

/// <summary>What a player takes between two battles, because it is free.</summary>
sealed class Errands(Visit visit, Hand hand, LivingPlayer player)
{
    /// <summary>In the diary, once its battles can be fought.</summary>
    public const string Season = "season";

    const int KeysOfAChest = 12;
    const int CrystalsOfAChest = 400;
    const string Crystals = "crystals_250";
    const decimal CrystalsPrice = 4.99m;

    readonly ClanLife clan = new(hand, player);

    static List<ChestSlot> Slots => [.. Scenes.All.SelectMany(scene => scene.Below<ChestSlot>())];

    /// <param name="isBedtime">The longest chest opens over the night.</param>
    public void Run(bool isBedtime)
    {
        OpenChests(isBedtime);
        if (hand.Shows("freeSlot/ready"))
            GoTo("freeSlot");
        Heed("questsButton", TakeQuests);
        Heed("passButton", TakeFromPasses);
        Heed("calendarButton", TakeAll);
        Heed("carouselButton", Ride);
        Heed("shopButton", TakeGifts);
    }

    /// <summary>Goes where a badge calls him. Once he has taken all, it has to be gone.</summary>
    void Heed(string entry, Action deed)
    {
        // a chest leads away from a pass, and behind one that has ended the next may call
        for (var visits = 0; visits < 5 && hand.Shows($"{entry}/counter"); visits++)
            GoTo(entry, deed);
        if (hand.Shows($"{entry}/counter"))
            player.Diary.Complain($"{entry} calls him still ({hand.Trail})");
    }

    /// <summary>From the main menu and back.</summary>
    void GoTo(string entry, Action? deed = null)
    {
        // a new day may have opened the winner's chest meanwhile
        player.GoHome();
        if (!hand.TryClick(entry, .6f))
        {
            player.Diary.Complain($"{entry} shows a badge and cannot be clicked");
            return;
        }
        deed?.Invoke();
        player.GoHome();
    }

    /// <summary>What he does once in each sitting.</summary>
    public void Begin()
    {
        if (hand.Sees("openMine"))
            GoTo("openMine", () => hand.TryClick("mining/takeButton", 2));
        if (hand.Sees("openTakings"))
            GoTo("openTakings");
        clan.Call();
        if (hand.Sees("passButton"))
            GoTo("passButton", LookAtPass);
        if (player.SpendsMoney && BoxOffice.Shared.Purse >= CrystalsPrice)
            GoTo("shopButton", BuyCrystals);
        GoTo("shopButton", BuyChests);
    }

    /// <summary>The largest heap: it leaves nothing of the day's stage money.</summary>
    void BuyCrystals()
    {
        hand.TryClick("resourcesButton", .6f);
        if (hand.TryClickInList($"{Crystals}/realButton", 1) && hand.TryClick("boxOffice/payButton", 2))
            player.Diary.Today.Rise(Crystals);
        else
            player.Diary.Complain($"{Crystals} cannot be bought ({hand.Trail})");
    }

    /// <summary>A season has battles of its own.</summary>
    void LookAtPass()
    {
        TakeAll();
        if (!hand.Sees("pass/attackButton"))
            return;
        player.Diary.Meet(Season);
        player.Battle();
    }

    /// <summary>Crystals are for new cards; who has them all, or gets more each day, buys chests.</summary>
    void BuyChests()
    {
        hand.TryClick("chestsButton", .6f);
        while (Purse(CurrencyType.Keys) >= KeysOfAChest && Buy("chest_3", CurrencyType.Keys)) { }
        while (
            (player.SpendsMoney || !Visit.Get<HeroesManager>().MissingKeys.Any())
            && Purse(CurrencyType.Hard) >= CrystalsOfAChest
            && Buy("chest_5", CurrencyType.Hard)
        ) { }
    }

    bool Buy(string chest, CurrencyType currency)
    {
        var before = Purse(currency);
        hand.TryClickInList($"{chest}/priceButton", 1);
        hand.TryClick("confirmation/okButton", 1);
        player.Reach("the shop", () => hand.Sees("hubShopPage/closeButton"));
        if (Purse(currency) < before)
            return true;
        player.Diary.Complain($"{chest} cannot be bought with {before} {currency} ({hand.Trail})");
        return false;
    }

    void OpenChests(bool isBedtime)
    {
        for (var i = 0; i < 4; i++)
            if (Slots.Find(slot => slot.Chest?.Status == ChestStatus.Opened) is { } full)
            {
                hand.Click(full.Node, .6f);
                player.GoHome();
            }
        if (Slots.Exists(slot => slot.Chest?.Status == ChestStatus.Opening))
            return;
        var locked = Slots
            .Where(slot => slot.Chest?.Status == ChestStatus.Locked)
            .OrderBy(slot => Visit.Get<ChestsManager>().GetRemainingTime(slot.Chest.Needed()))
            .ToList();
        if ((isBedtime ? locked.LastOrDefault() : locked.FirstOrDefault()) is { } next)
            hand.Click(next.Node);
    }

    void Ride()
    {
        while (
            hand.TryClick("tutorialSpin")
            || hand.TryClick("manualSpin")
            || (Purse(CurrencyType.Soft2) >= 1 && hand.TryClick("ticketsSpin"))
        )
        {
            CalendarAndCarouselTour.WaitForTheWheel(visit);
            hand.Settle(.6f);
            // a chest that he won opens at once
            player.Reach("the carousel", () => hand.Sees("carousel/descriptionButton"));
        }
        // the first click shows what is in the chests, the second opens the one that glows
        for (var clicks = 0; clicks < 2 && GlowingChest is { } chest; clicks++)
            hand.ClickIn(chest.Node, "fullButton", 1.5f);
        hand.TryClick("takeAllChestButton", 1.5f);
        hand.TryClick("takeChestButton", 2);
    }

    static RouletteChestItemController? GlowingChest =>
        Scenes
            .All.SelectMany(scene => scene.Below<RouletteChestItemController>())
            .LastOrDefault(chest => chest.Node.Below<Panel>().Any(panel => panel.Node.Name == "glow"));

    double Purse(CurrencyType type) => visit.State.CurrenciesState.GetCurrency(type).Value;

    /// <summary>From a pass or a calendar.</summary>
    void TakeAll()
    {
        while (
            Scenes
                .All.SelectMany(scene => scene.Below<StageCard>())
                .FirstOrDefault(card => card is { State: StageState.Ready, HasLock: false })
                is { } card
        )
        {
            hand.ScrollTo(card.Node);
            hand.ClickIn(card.Node, "takeButton", .8f);
            if (card.State != StageState.Ready)
                continue;
            player.Diary.Complain($"stage {card.Node.Index + 1} cannot be taken ({hand.Trail})");
            return;
        }
    }

    /// <summary>From the page of one he goes on to each other that calls him.</summary>
    void TakeFromPasses()
    {
        TakeAll();
        foreach (var pass in VNGC.Features.Need<BattlePassFeature>().BattlePassInstances.Keys)
            if (hand.Shows($"pass{pass}/waiting") && hand.TryClick($"pass{pass}", .8f))
                TakeAll();
    }

    void TakeQuests()
    {
        foreach (var tab in new[] { "Daily", "Weekly", "Monthly", "OneTime" })
        {
            hand.TryClick(tab);
            for (var taken = 0; taken < 30 && hand.TryClick("quests/takeButton", 2.2f); taken++) { }
        }
    }

    void TakeGifts()
    {
        hand.TryClick("freeButton", .6f);
        hand.TryClickInList("freeGift/takeButton", 1);
        hand.TryClickInList("adsGift/takeButton", 1);
    }
}
