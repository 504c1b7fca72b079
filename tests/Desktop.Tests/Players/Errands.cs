using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;

namespace Vendral.Desktop.Tests.Players;

/// <summary>What a player takes between two battles, because it is free.</summary>
sealed class Errands(Visit visit, Hand hand, LivingPlayer player)
{
    const int KeysOfAChest = 12;

    readonly ClanLife clan = new(hand, player);

    static List<ChestSlot> Slots => [.. Scenes.All.SelectMany(scene => scene.Below<ChestSlot>())];

    double Keys => Purse(CurrencyType.Keys);

    /// <param name="isBedtime">The longest chest opens over the night.</param>
    public void Run(bool isBedtime)
    {
        OpenChests(isBedtime);
        if (hand.Shows("freeSlot/ready"))
            GoTo("freeSlot");
        if (hand.Shows("calendarButton/counter"))
            GoTo("calendarButton", () => hand.TryClickInList("calendar/takeButton", 1));
        if (hand.Shows("carouselButton/counter"))
            GoTo("carouselButton", Ride);
        if (hand.Shows("passPlace/counter"))
            GoTo("passButton", () => TakeAll("pass/takeButton"));
        if (hand.Shows("questsButton/counter"))
            GoTo("questsButton", TakeQuests);
        if (hand.Shows("shopButton/counter"))
            GoTo("shopButton", TakeGifts);
    }

    /// <summary>From the main menu and back.</summary>
    void GoTo(string entry, Action? deed = null)
    {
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
        GoTo("shopButton", BuyChests);
    }

    /// <summary>A season has battles of its own.</summary>
    void LookAtPass()
    {
        TakeAll("pass/takeButton");
        if (!hand.Sees("pass/attackButton"))
            return;
        player.Diary.Meet("gala battles");
        player.Battle();
    }

    void BuyChests()
    {
        hand.TryClick("chestsButton", .6f);
        for (var keys = Keys; keys >= KeysOfAChest; keys = Keys)
        {
            hand.TryClickInList("chest_3/priceButton", 1);
            player.Reach("the shop", () => hand.Sees("hubShopPage/closeButton"));
            if (Keys < keys)
                continue;
            player.Diary.Complain($"no chest for {keys} keys ({hand.Trail})");
            return;
        }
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
        for (var rides = 0; rides < 20; rides++)
        {
            if (!hand.TryClick("tutorialSpin") && !hand.TryClick("manualSpin"))
                if (Purse(CurrencyType.Soft2) < 1 || !hand.TryClick("ticketsSpin"))
                    return;
            CalendarAndCarouselTour.WaitForTheWheel(visit);
            hand.Settle(.6f);
        }
    }

    double Purse(CurrencyType type) => visit.State.CurrenciesState.GetCurrency(type).Value;

    void TakeAll(string button)
    {
        for (var taken = 0; taken < 30 && hand.TryClickInList(button, .8f); taken++) { }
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
