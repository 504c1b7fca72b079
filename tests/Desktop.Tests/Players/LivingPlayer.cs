using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.UI.Battle.Bonuses;
using Vendral.Game.UI.Hub;

namespace Vendral.Desktop.Tests.Players;

/// <summary>
/// Lives with the game as somebody does who likes it: four sittings a day, of which each begins with a start of the
/// program. Between his battles he takes what is free, and makes his troupe stronger.
/// </summary>
sealed class LivingPlayer
{
    /// <summary>Seconds between two looks at the field.</summary>
    const float Attention = 1;

    const float TooLong = 600;

    /// <summary>Quiet seconds after which nothing more opens by itself.</summary>
    const float Calm = 1.6f;

    const int Patience = 60;
    const int FirstDay = 20;
    const int LaterDays = 12;

    /// <summary>Hours from the first start, which is at noon, to each sitting of a day.</summary>
    static readonly double[] sittings = [-4, 1, 6, 10];
    static readonly double[] firstSittings = [0, 3, 6, 10];

    /// <summary>In the order in which he presses them, to get on from whatever lies over the page that he wants.</summary>
    static readonly string[] waysOn =
    [
        "canvasRoot/applyButton",
        "canvasRoot/fakeTarget",
        "canvasRoot/continueButton",
        "openAllCardsButton",
        "openChestButton",
        "registration/saveButton",
        "playbill/rewardButton",
        "newEnemyAlert/nextButton",
        "endBattle/continueButton",
        "keysBoxAlert/exitButton",
        "boxOffice/cancelButton",
        "laterButton",
        "calendar/takeButton",
        "window/takeButton",
        "okButton",
        "acceptButton",
        "confirmButton",
        "closeButton",
        "continueButton",
    ];

    const string WinChest = "chestRewards";
    const string Offer = "offer";

    /// <summary>All that opens by itself over the main menu. The first two always come, the others share one turn.</summary>
    static readonly string[] popupNames = [WinChest, Offer, "calendar", "offlineAlert", "keysBoxAlert", "yesNoAlert"];

    readonly Visit visit;
    readonly Hand hand;
    readonly Errands errands;
    readonly Workshop workshop;
    int errors;

    public LivingPlayer(Visit visit)
    {
        this.visit = visit;
        hand = new(visit);
        errands = new(visit, hand, this);
        workshop = new(visit, hand, this);
    }

    public Diary Diary { get; } = new();

    /// <summary>Off: he pays nothing.</summary>
    public bool SpendsMoney { get; init; }

    /// <inheritdoc cref="Workshop.Troupe"/>
    public string Troupe => workshop.Troupe;

    bool IsHubFree => visit.IsAt(RoutKeys.Hub.hubBattlePage) && hand.Sees("startBattleButton");

    public void LiveDay()
    {
        var day = Diary.Days.Count;
        Diary.Days.Add(new());
        var hours = day == 0 ? firstSittings : sittings;
        for (var i = 0; i < hours.Length; i++)
        {
            var begin = TimeSpan.FromHours(24 * day + hours[i]).TotalSeconds;
            Start(Math.Max(60, begin - Loop.SinceBoot));
            Sit((day == 0 ? FirstDay : LaterDays) / hours.Length, isLast: i == hours.Length - 1);
        }
        Sum();
    }

    /// <summary>Goes to the main menu from wherever he is, through what lies in between.</summary>
    public void GoHome() => Reach("the main menu", () => IsHubFree);

    /// <summary>Goes on by the first button that he sees, of these and of those that lead on everywhere.</summary>
    public void Reach(string goal, Func<bool> isThere, params string[] ways)
    {
        for (var tries = 0; !isThere(); tries++)
        {
            if (tries > Patience)
                throw new TimeoutException(
                    $"No way to {goal}: {Top()}.\n{hand.Trail}\n{string.Join('\n', visit.Errors)}"
                );
            GoOn(ways);
        }
    }

    void GoOn(params string[] ways)
    {
        // who leaves an advertisement early gets nothing for it
        if (hand.Shows("playbill/waiting") || !ways.Concat(waysOn).Any(way => hand.TryClick(way)))
            hand.Settle(.3f);
    }

    void Start(double later)
    {
        if (Diary.Days.Count == 1 && Diary.Today.Battles == 0)
            visit.Start();
        else
            visit.Restart(TimeSpan.FromSeconds(later));
        visit.WaitForGame();
        var purse = Visit.Get<ShoppingManager>();
        purse.OnCurrencyUpdate.Subscribe(type => Diary.Count(type, purse.GetChangeValue(type)));
    }

    void Sit(int battles, bool isLast)
    {
        // the very first start leads into a battle
        if (!visit.State.TutorialState.IsComplete && Diary.Today.Battles == 0)
            Battle();
        else
            Arrive();
        errands.Begin();
        while (true)
        {
            errands.Run(isLast && battles == 0);
            workshop.Work();
            if (battles-- == 0)
                return;
            Battle();
        }
    }

    /// <summary>From the page that leads to it to the main menu.</summary>
    public void Battle()
    {
        Fight();
        Arrive();
    }

    /// <summary>Looks at all that opens by itself, until the main menu has been free for a while.</summary>
    void Arrive()
    {
        var (popups, seen, quiet) = (new List<string>(), new HashSet<string>(), 0f);
        for (var tries = 0; quiet < Calm; tries++)
        {
            if (tries > 2 * Patience)
                throw new TimeoutException($"The main menu does not come to rest: {Top()}.\n{hand.Trail}");
            if (IsHubFree)
            {
                seen.Clear();
                hand.Settle(.2f);
                quiet += .2f;
                continue;
            }
            // a chest belongs to the popup that gave it, which then comes back
            if (Top() is var top && popupNames.Contains(top) && (top != WinChest || popups is [] or [.., Offer]))
                if (seen.Add(top))
                    popups.Add(top);
            quiet = 0;
            GoOn();
        }
        Diary.Today.Popups.Add(popups);
        var turns = popups.Except([WinChest, Offer]).Count();
        if (popups.Count > 2 || turns > 1 || (turns > 0 && turns < popups.Count))
            Diary.Complain($"these popups came in a row: {string.Join(", ", popups)}");
        foreach (var place in Scenes.All.SelectMany(scene => scene.Below<HubPlace>()))
            if (place.Node.Children is [{ Active: true }, ..])
                Diary.Meet(place.Node.Name);
    }

    void Fight()
    {
        Reach("a battle", IsFighting, "attackButton", "maxChestsAlert/button", "startBattleButton");
        var (battle, table) = (visit.State.BattleState, new CardTable(visit));
        var player = new StandInPlayer(CardTable.World, battle, Visit.Get<ITimeManager>());
        for (var time = 0f; !visit.IsAt(RoutKeys.Battle.endBattle); time += Attention)
        {
            if (time > TooLong)
                throw new TimeoutException($"The battle is not decided after {TooLong} s.");
            if (IsOffered())
                Pick(player);
            else if (!visit.IsAt(RoutKeys.Battle.main) || Loop.TimeScale == 0)
                Reach("the battle", () => IsFighting() || IsOffered() || visit.IsAt(RoutKeys.Battle.endBattle));
            else
            {
                player.ActBesideCards();
                table.PlayAs(player);
            }
            visit.Stage.Run(Attention);
        }
        Diary.Today.Battles++;
        if (battle.BattleInfo.Needed().BattleResult.Value == BattleResult.Win)
            Diary.Today.Wins++;
    }

    bool IsOffered() => visit.Stage.Find("bonusContainer/btnSelect") != null;

    bool IsFighting() => visit.IsAt(RoutKeys.Battle.main) && Loop.TimeScale > 0 && hand.Sees("upgradesButton");

    void Pick(StandInPlayer player)
    {
        // the cards are still turning up
        hand.Settle(1);
        var offer = visit.Stage["bonusContainer"].Need<BonusContainer>();
        var card = offer.Offered.Index().First(bonus => bonus.Item == player.ChooseBonus(offer.Offered)).Index;
        hand.ClickIn(offer.Node.Below<BonusItem>().ElementAt(card).Node, "btnSelect");
    }

    /// <summary>The screen or window in the middle.</summary>
    static string Top()
    {
        var name = "nothing";
        for (var node = Input.Hit(Screen.Size / 2)?.Node; node?.Parent != null; node = node.Parent)
            if (node.Name.Length > 0 && char.IsLower(node.Name[0]) && !node.Name.EndsWith("Root"))
                name = node.Name;
        return name;
    }

    void Sum()
    {
        var (today, storyline) = (Diary.Today, visit.State.ActivitiesState.Storyline);
        today.IsStoryOver = storyline.LastPassedLocation == storyline.Locations.Length - 1;
        (today.Act, today.Wave) = (storyline.LastPassedLocation + 2, storyline.CurrentLocation.CurrentWave + 1);
        today.Points = visit.State.PlayerState.ArenaPoints;
        today.DeckLevel = workshop.Deck.Average(hero => hero.Level);
        today.Cards.AddRange(workshop.Cards.Except(Diary.Days.SelectMany(day => day.Cards)));
        foreach (var error in visit.Errors.Skip(errors))
            Diary.Complain(error);
        errors = visit.Errors.Count();
        if (today.Wins < today.Battles / 2)
            workshop.Doubt();
    }
}
