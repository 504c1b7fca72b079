/*
 * Sets up battles with chosen units at chosen places and films them in numbered pictures. Most
 * walks use the nested Field, a battle without a player or an enemy of its own; those that need
 * the hub's battle with its hand, mana and display use CardTable and the static Put. Both ways of
 * putting a unit only leave a spawn order in the world, so the stage has to run before the unit
 * can be looked up or changed. Walks gathers the fixed walks and adds one for each act, spell and
 * hero in its lists.
 */
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Timer = Vendral.Game.Battle.Components.Timer;

namespace Vendral.Desktop.Tours;

/// <summary>The battlefield alone: every stage, and its great moments as series of pictures.</summary>
sealed class FieldTour : Tour
{
    const int Acts = 7;
    /// <summary>
    /// Lanes are counted from 0, so the three of them are 0, 1 and 2.
    /// </summary>
    const int MiddleLane = 1;

    public override Dictionary<string, Action<Visit>> Walks
    {
        get
        {
            // The dictionary is built anew at each reading. The walks that take a parameter are
            // closures over it, and each turn of a foreach has a variable of its own, so
            // "field-act-3" stays with act 3.
            Dictionary<string, Action<Visit>> walks = new()
            {
                ["field-blows"] = Blows,
                ["field-mirror"] = Mirror,
                ["field-crowd"] = visit => Crowd(visit, "field-crowd", 21.35f, 33),
                ["field-gate"] = visit => Crowd(visit, "field-gate", 15.7f, 18),
                ["field-stars"] = Stars,
                ["field-star-call"] = StarCall,
                ["field-numbers"] = Numbers,
                ["field-warnings"] = Warnings,
                ["field-fuse"] = Fuse,
                ["field-showpiece"] = Showpiece,
                ["field-towers"] = Towers,
                ["field-castles"] = Castles,
            };
            foreach (var act in (int[])[1, 3, 6])
                walks[$"field-height-{act}"] = visit => Height(visit, act);
            foreach (var act in Enumerable.Range(1, Acts))
                walks[$"field-act-{act}"] = visit => Act(visit, act);
            foreach (var spell in new[] { "arrows", "thunder", "keg", "curtain", "squib" })
                walks[$"field-spell-{spell}"] = visit => Spell(visit, spell);
            foreach (var hero in new[] { "ember", "brann", "dawn", "blade", "rime", "moth" })
                walks[$"field-ultimate-{hero}"] = visit => Ultimate(visit, hero);
            return walks;
        }
    }

    static void Act(Visit visit, int act)
    {
        // Points and level grow with the act: the first has 0 and 1, the third 600 * 2 = 1200 and
        // 2 * 3 - 1 = 5. The trial is not kept, as making it is enough to start the battle on the
        // stage; the method takes no picture itself.
        _ = new BattleTrial(
            new()
            {
                Act = act,
                // in the light and weather that are the act's own
                Wave = 1,
                Points = 600 * (act - 1),
                Level = 2 * act - 1,
            },
            visit.Stage.Context
        );
        visit.Stage.Run(32);
    }

    static void Blows(Visit visit)
    {
        var field = new Field(visit);
        field.Put(true, 22, "guard", "brann", "tumblers");
        field.Put(true, 18, "finch", "ember", "dune");
        field.Put(false, 29, "tusker", "thud", "rattlers");
        field.Put(false, 33, "crook", "hag", "wraith");
        // The sides walk towards each other for three seconds, and the 1.6 seconds of film after
        // that are meant to catch the blows.
        visit.Stage.Run(3);
        field.Film("field-blows", 16, .1f);
    }

    /// <summary>Both sides play the same cards.</summary>
    static void Mirror(Visit visit)
    {
        var field = new Field(visit);
        // Both sides are laid out around x = 27. The player's cards stand at 24, 21 and 15.7, the
        // enemy's at 30, 33 and 38.3, with the same cards in the same lanes.
        foreach (var (isPlayers, way) in new[] { (true, -1), (false, 1) })
        {
            field.Put(isPlayers, 27 + 3 * way, "guard", "tumblers", "stomp");
            field.Put(isPlayers, 27 + 6 * way, "finch", "dawn", "ember");
            field.Put(isPlayers, 27 + 11.3f * way, "post", "lamp", "mortar");
        }
        field.Film("field-mirror", 6, 1);
    }

    /// <summary>A dozen against a dozen, each side set down on one spot.</summary>
    static void Crowd(Visit visit, string name, float ours, float theirs)
    {
        // The caller chooses the distance: "field-crowd" sets the sides 33 - 21.35 = 11.65 apart,
        // "field-gate" only 18 - 15.7 = 2.3, close to the player's castle. All cards of a side
        // share one x and one lane, so that they start on top of each other.
        var field = new Field(visit, act: 2);
        foreach (
            var card in new[]
            {
                "guard",
                "tumblers",
                "brann",
                "blade",
                "guard",
                "finch",
                "ember",
                "dawn",
                "finch",
                "rime",
            }
        )
            field.Put(card, true, ours, MiddleLane);
        foreach (
            var card in new[]
            {
                "tusker",
                "snatchers",
                "thud",
                "count",
                "tusker",
                "crook",
                "hag",
                "wraith",
                "crook",
                "thud",
            }
        )
            field.Put(card, false, theirs, MiddleLane);
        field.Film(name, 8, .8f);
    }

    /// <summary>Heroes in a heap, each with a star to tap, and one who waits for enemies.</summary>
    static void Stars(Visit visit)
    {
        var field = new Field(visit);
        foreach (var card in (string[])["ember", "brann", "dawn", "blade", "rime", "moth"])
            field.Put(card, true, 24, MiddleLane);
        // The enemies are all in the middle lane, so this hero has none before him in his own.
        field.Put("ember", true, 24, MiddleLane - 1);
        foreach (var card in (string[])["tusker", "thud", "hag"])
            field.Put(card, false, 29, MiddleLane);
        visit.Stage.Run(2);
        // Sets all timers to zero, so that skills need not be waited for. It comes after the run,
        // since the units of the cards put above have no timers until they are spawned.
        foreach (var timer in field.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        field.Film("field-stars", 4, .5f);
    }

    /// <summary>A newcomer's heroes with their backs to the wall: whom he can click is before the others, and drops lie beside.</summary>
    static void StarCall(Visit visit)
    {
        HintTour.OpenHub(visit);
        // The table is not kept, as only its battle is needed: the units come from Put and no card
        // is played from the hand.
        _ = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        foreach (var card in (string[])["ember", "brann", "guard", "finch", "guard"])
            Put(visit, card, true, 14, MiddleLane);
        Put(visit, "thud", false, 18, MiddleLane);
        visit.Stage.Run(2);
        // As in Stars, the timers are cleared only when the units are there.
        foreach (var timer in CardTable.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        // Two drops are made from the first entry of TapChances, one on the spot of the heroes and
        // one two units ahead.
        foreach (var x in (float[])[14, 16])
            Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[0], new(x, 14));
        for (var i = 1; i <= 6; i++)
        {
            visit.Stage.Run(.4f);
            visit.Shoot($"field-star-call-{i}");
        }
    }

    /// <summary>The same below the head-up display, which shows what each blow does.</summary>
    static void Numbers(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "tumblers", "finch", "ember");
        foreach (var card in (string[])["tusker", "thud", "snatchers", "crook", "tusker", "thud"])
            Put(visit, card, false, 30, MiddleLane);
        // Goes through the four places of the hand twice. Mana is filled up before each card, so
        // that the price never stops one, and all land on the same spot.
        for (var i = 0; i < 8; i++)
        {
            table.Mana = 10;
            table.Hold(table.Hand.ElementAt(i % 4), table.OnLane(16, MiddleLane));
            table.Release();
            visit.Stage.Run(.4f);
        }
        for (var i = 1; i <= 8; i++)
        {
            visit.Stage.Run(.6f);
            visit.Shoot($"field-numbers-{i:00}");
        }
    }

    /// <summary>All by which the field itself tells the player what he should know.</summary>
    static void Warnings(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 2, wave: 5, "thunder", "guard", "post", "brann") { Mana = 10 };
        foreach (var card in (string[])["crook", "tusker", "rattlers"])
            Put(visit, card, false, 30, MiddleLane);
        Put(visit, "guard", true, 26, MiddleLane);
        visit.Stage.Run(1.5f);
        // Held without a release, the spell only aims. It is held over the lane with the enemies,
        // then over the one beside it where nobody was put, and goes back to the first before
        // Release plays it there.
        table.Hold("thunder", table.OnLane(22, MiddleLane));
        visit.Stage.Run(.3f);
        visit.Shoot("field-warnings-aim");
        table.Hold("thunder", table.OnLane(22, MiddleLane + 1));
        visit.Stage.Run(.3f);
        visit.Shoot("field-warnings-nobody");
        table.Hold("thunder", table.OnLane(22, MiddleLane));
        table.Release();
        // Takes all health from the guards instead of waiting for the enemies to do it. Units
        // carry the id that IdOf gives for a card's name, so the name itself cannot be compared.
        foreach (var unit in CardTable.World.Having<UnitData>())
            if (unit.Get<UnitData>().UnitInfo.Id == CardTable.IdOf("guard"))
                unit.Get<Gauge<HealthRule>>().SetValue(0);
        visit.Stage.Run(.5f);
        visit.Shoot("field-warnings-lost");
        // The other way to play a card: a tap chooses it and a click on the field names the place.
        // Escape gives up the choice, so that the next part starts without one.
        table.Tap("brann");
        visit.Stage.ClickAt(table.OnLane(21.35f, MiddleLane));
        visit.Stage.Run(.3f);
        visit.Shoot("field-warnings-ahead");
        visit.Stage.Press(Key.Escape);

        // The same tap and click with mana at 1, to show the answer to a card that costs more.
        table.Mana = 1;
        table.Tap("brann");
        visit.Stage.ClickAt(table.OnLane(15.7f, 0));
        visit.Stage.Run(.3f);
        visit.Shoot("field-warnings-mana");

        // Leaves the castle 61 percent of its full health, 610 of 1000 for example, so that a few
        // blows from the enemy put beside it can bring on the alarm. The alarm has 20 seconds to
        // light up.
        foreach (var castle in CardTable.World.Having<MainPlayerCastleTag>())
            castle.Get<Gauge<HealthRule>>().SetValue(.61f * castle.Get<Gauge<HealthRule>>().TotalValue);
        Put(visit, "thud", false, 15, 2);
        visit.Stage.Until(() => visit.Stage["castleAlarm/glow"].Need<Panel>().On, 20, "The alarm");
        visit.Shoot("field-warnings-alarm-1");
        visit.Stage.Run(.2f);
        visit.Shoot("field-warnings-alarm-2");
    }

    /// <summary>A squib that is about to fall, and what a newcomer is told of it.</summary>
    static void Fuse(Visit visit)
    {
        // All episodes and all due hints but the one for the bomb are completed before the hub
        // opens, so that no other lesson gets in the way. ToList makes a copy first, so that
        // completing a hint cannot disturb the list being walked.
        visit.Start(state =>
        {
            var tutorial = state.TutorialState;
            tutorial.CompleteEpisodes();
            tutorial.DueHints.Where(hint => hint.Data.Title != "bomb").ToList().ForEach(tutorial.CompleteHint);
            state.PlayerState.ArenaPoints = 130;
        });
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(1);
        var table = new CardTable(visit, act: 2, wave: 4, "guard", "post", "keg", "curtain");
        // Each hero gets an enemy three units ahead of him in his lane, which keeps them fighting
        // while the squib is awaited. The middle lane has two such pairs.
        foreach (var (lane, card) in new[] { (MiddleLane, "brann"), (MiddleLane, "finch"), (0, "guard"), (2, "ember") })
        {
            Put(visit, card, true, 24, lane);
            Put(visit, "thud", false, 27, lane);
        }
        // Moves the clock to the time from which bombs may come, instead of playing up to it.
        table.Clock.ElapsedTime = Visit.Get<MapsDataConfig>().FirstBombTime;
        var army = visit.State.BattleState.EnemyArmy.Needed();
        // Draws units and drops them until a squib is next, so that it is the enemy's next card.
        // This relies on his deck bringing one up.
        while (army.Next!.Id != "squib")
            army.GetUnitFromDeck();
        visit.Stage.Until(() => visit.Stage.Find("bombWarning/rocket") != null, 30);
        visit.Stage.Run(1);
        visit.Shoot("field-fuse-hint");
        // The hint has to be dismissed before the fall is filmed, in 12 pictures over 12 * .36 =
        // 4.32 seconds.
        visit.Stage.Click("continueButton");
        for (var i = 1; i <= 12; i++)
        {
            visit.Stage.Run(.36f);
            visit.Shoot($"field-fuse-{i:00}");
        }

        // Two warnings at once are asked for directly, without a squib being played: in lane 0 far
        // off at x = 41, in lane 2 near the castle at 16. One unit serves for both.
        var squib = visit.State.BattleState.CreateUnit("squib", isPlayer: false);
        var lanes = Visit.Get<LocationsController>().Lines;
        foreach (var (lane, x) in new[] { (0, 41), (2, 16) })
            Visit
                .Get<IBombWarning>()
                .Warn(squib, lanes[lane].PlayerCastlePoint.World, new(x, lanes[lane].Node.World.Y), 2);
        visit.Stage.Run(1);
        visit.Shoot("field-fuse-two");
    }

    /// <summary>A battle at its fullest below the head-up display, until it has the boss, too.</summary>
    static void Height(Visit visit, int act)
    {
        string[] ours = ["guard", "finch", "brann", "dawn", "tumblers", "ember", "blade"];
        string[] theirs = ["tusker", "crook", "rattlers", "thud", "snatchers", "hag", "tusker", "wraith"];
        visit.OpenHub();
        _ = new CardTable(visit, act, wave: 5, "guard", "tumblers", "finch", "ember");
        // One unit a side in each turn, going round the lanes. The lists have seven and eight
        // names, so a card comes back in another lane and against another opponent: the guard is
        // in lane 0 at turn 0 and in lane 1 at turn 7. Pictures are taken at the even turns from
        // 12 to 34, twelve in all, when the field has filled.
        for (var turn = 0; turn < 36; turn++)
        {
            Put(visit, ours[turn % ours.Length], true, 20, turn % 3);
            Put(visit, theirs[turn % theirs.Length], false, 34, turn % 3);
            visit.Stage.Run(1.2f);
            if (turn >= 12 && turn % 2 == 0)
                visit.Shoot($"field-height-{act}-{turn}");
        }
    }

    /// <summary>A fight on every lane: the picture of the README.</summary>
    static void Showpiece(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 2, wave: 5, "dawn", "thunder", "blade", "inkwell");
        // Obstacles would stand among the units placed below, so they are marked for removal
        // first.
        foreach (var obstacle in CardTable.World.Having<ObstacleData>())
            obstacle.Tag<Destroy>();
        (string Card, float X)[][] lanes =
        [
            [("post", 15.7f), ("finch", 25), ("guard", 29), ("tusker", 35), ("crook", 38)],
            [("ember", 18), ("dawn", 20), ("brann", 23), ("tusker", 29), ("hag", 33)],
            [("mortar", 15.7f), ("rime", 18), ("blade", 21), ("thud", 29), ("wraith", 34)],
        ];
        // The place in the row decides the side: the first three of each lane are the player's,
        // the last two the enemy's. In lane 0 these are post, finch and guard against tusker and
        // crook.
        foreach (var (lane, cards) in lanes.Index())
        foreach (var (place, (card, x)) in cards.Index())
            Put(visit, card, isPlayers: place < 3, x, lane);
        (table.Clock.ElapsedTime, table.Mana) = (47, 5);
        visit.Stage.Run(2);
        for (var i = 1; i <= 8; i++)
        {
            visit.Stage.Run(.27f);
            visit.Shoot($"field-showpiece-{i:00}");
        }
    }

    /// <summary>
    /// Puts a unit into the battle of a CardTable, past the hand and its mana. The height comes
    /// from the lane, so only x is given. SpawnPlayerUnit serves both sides, as the unit itself
    /// knows whose it is, and the unit appears when the battle next runs.
    /// </summary>
    static void Put(Visit visit, string card, bool isPlayers, float x, int lane)
    {
        var unit = visit.State.BattleState.CreateUnit(CardTable.IdOf(card), isPlayers);
        var y = Visit.Get<LocationsController>().Lines[lane].Node.World.Y;
        CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(unit, lane, new Vector2(x, y)));
    }

    static void Towers(Visit visit)
    {
        var field = new Field(visit, act: 3);
        // The player's five cards stand in two columns. The second has two names only, so the last
        // lane has one tower and no help in front.
        field.Put(true, 15.7f, "box", "inkwell", "mortar");
        field.Put(true, 21.35f, "post", "lamp");
        field.Put(false, 33, "baron", "stomp", "snatchers");
        field.Film("field-towers", 12, 1.3f);
    }

    static void Castles(Visit visit)
    {
        var field = new Field(visit);
        // So far forward that the three reach the enemy's castle within the two seconds before the
        // film.
        field.Put(true, 38, "guard", "brann", "finch");
        visit.Stage.Run(2);
        field.Film("field-castles-hit", 8, .07f);
        // Empties the castle's health to bring about its fall at once; the 16 pictures then cover
        // 3.2 seconds of it.
        foreach (var castle in field.World.Having<MainEnemyCastleTag>())
            castle.Get<Gauge<HealthRule>>().SetValue(0);
        field.Film("field-castles-fall", 16, .2f);
    }

    static void Spell(Visit visit, string spell)
    {
        // The squib is the enemy's, the other spells are the player's. The targets go to the side
        // that does not play, hence the negation below.
        var isPlayers = spell != "squib";
        var field = new Field(visit);
        field.Put(!isPlayers, 28, "tusker", "thud", "crook");
        field.Put(!isPlayers, 30, "snatchers", "rattlers", "hag");
        visit.Stage.Run(1);
        // The keg and the squib are put between the two rows of targets, at 28.5 between 28 and
        // 30. The others start from 15.7, on the player's side of the field.
        field.Put(spell, isPlayers, spell is "keg" or "squib" ? 28.5f : 15.7f, MiddleLane);
        field.Film($"field-spell-{spell}", 12, .12f);
    }

    static void Ultimate(Visit visit, string hero)
    {
        var field = new Field(visit);
        field.Put(hero, true, 22, MiddleLane);
        field.Put("tusker", false, 27, MiddleLane);
        field.Put("rattlers", false, 29, MiddleLane);
        visit.Stage.Run(2);
        // The run above has spawned the units, so the hero and his figure can be found. He is
        // recognised by having an ultimate skill, and First fails if nobody has one.
        var unit = field.World.Having<Skills>().First(u => u.Get<Skills>().UltimateSkill.Exists);
        var figure = ((UnitView)unit.Get<UnitController>().View.Needed()).Figure;
        foreach (var timer in field.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        // Clearing the timers may not be enough by itself, so this waits until the figure says
        // that it can act; activating it sooner would film nothing.
        visit.Stage.Until(() => figure.CanActivateManualSkill(field.World), what: "The ultimate");
        field.Film($"field-ultimate-{hero}-ready", 1, .05f);
        figure.ActivateManualSkill(default, MiddleLane);
        // With this pause the first of the seven pictures comes .3 + .12 = .42 seconds after the
        // skill is set off.
        visit.Stage.Run(.3f);
        field.Film($"field-ultimate-{hero}", 7, .12f);
    }

    /// <summary>A battle in which nobody plays a card, so that only those fight who are put there.</summary>
    sealed class Field
    {
        readonly Visit visit;
        readonly BattleTrial trial;
        /// <summary>
        /// The units are read from here by name, as "units/guard", while the static Put above goes
        /// through CardTable.IdOf.
        /// </summary>
        readonly DataSet blueprints = new("config", "blueprints");

        public Field(Visit visit, int act = 1)
        {
            this.visit = visit;
            // The trial has to be made first, as World is read from it.
            trial = new(new() { Act = act, Player = PlayerKind.Nobody }, visit.Stage.Context);
            // Without its spawn cycle the enemy sends no units of his own. The second that follows
            // lets the removal take effect before anything is put on the field.
            foreach (var opponent in World.Having<SpawnEnemyCycle>())
                opponent.Destroy();
            visit.Stage.Run(1);
        }

        public World World => trial.World;

        /// <summary>One card a lane, from the upper one down.</summary>
        public void Put(bool isPlayers, float x, params string[] cards)
        {
            // The place in the list is the lane, so two cards fill lanes 0 and 1, and there may be
            // no more cards than lanes.
            for (var lane = 0; lane < cards.Length; lane++)
                Put(cards[lane], isPlayers, x, lane);
        }

        public void Put(string card, bool isPlayers, float x, int lane)
        {
            // The unit is made from its blueprint and belongs to one side from then on. A name
            // without a blueprint stops here.
            var unit = trial.State.CreateUnit(blueprints.Get<UnitBlueprintData>($"units/{card}").Needed(), isPlayers);
            var y = Visit.Get<LocationsController>().Lines[lane].Node.World.Y;
            World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(unit, lane, new Vector2(x, y)));
        }

        /// <param name="step">Seconds before each picture.</param>
        public void Film(string name, int pictures, float step)
        {
            // The stage runs before each picture, so the first comes one step after the call and
            // 16 pictures at .1 take 1.6 seconds. Two digits keep the names in order beyond nine.
            for (var i = 1; i <= pictures; i++)
            {
                visit.Stage.Run(step);
                visit.Shoot($"{name}-{i:00}");
            }
        }
    }
}
