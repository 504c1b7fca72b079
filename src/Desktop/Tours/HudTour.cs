/*
 * Plays battles through a CardTable and pictures the controls, warnings and panels that lie over
 * the field. Each walk opens the hub, prepares what the battle needs, and then lays a table with
 * an act, a wave and four cards. Cards are held and released or tapped, while mana and clock are
 * set by hand so that neither cost nor waiting gets in the way. Pictures are often taken between
 * two halves of a gesture, so the order of Hold, Run, Shoot and Release matters.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Desktop.Tours;

/// <summary>All that lies over the battlefield.</summary>
sealed class HudTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["hud"] = Walk,
            ["hud-late"] = WalkLate,
            ["hud-cast"] = WalkCast,
            ["hud-shut"] = WalkShut,
        };

    static void Walk(Visit visit)
    {
        visit.OpenHub();
        var stage = visit.Stage;
        // Given before the castle opens, so that the upgrade there can be paid for.
        Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Soft, 1800);
        stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        stage.Click("hubCastlePage/defence");
        stage.Click("categoryContainer/upgradeButton");
        stage.Run(.5f);
        Shoot("castle");
        stage.Press(Key.Escape);
        Shoot("hub");
        var table = new CardTable(visit, act: 3, wave: 5, "ember", "keg", "post", "curtain");
        stage.Run(1);
        Shoot("start");
        foreach (
            var (card, x, line) in new[] { ("ember", 17f, 1), ("post", 21, 0), ("keg", 33, 2), ("curtain", 30, 1) }
        )
        {
            // Refilled for every card, so that the cost of the one before cannot stop the next.
            // The picture comes while the card is still held, and the release follows it.
            table.Mana = 10;
            table.Hold(card, table.OnLane(x, line));
            stage.Run(.3f);
            Shoot(card);
            table.Release();
        }
        stage.Run(6);
        // Waits for at least two damage numbers to be on at once, with 60 as the limit; how soon
        // that happens depends on the fight.
        stage.Until(() => stage["damageInfoContainer"].Below<Label>().Count(number => number.On) > 1, 60);
        stage.Run(.1f);
        // Only .05 seconds run after this, so the next picture still shows mana close to 1.9.
        table.Mana = 1.9f;
        stage.Run(.05f);
        stage.Click("obstacle");
        Shoot("obstacle");
        Visit.Get<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 20);
        stage.Click("upgradesButton");
        stage.Click("upgrades/defence");
        stage.Run(.5f);
        Shoot("upgrades");
        table.Mana = 10;
        table.Hold("keg", table.OnLane(38, 2));
        stage.Run(.3f);
        Shoot("upgrades-card");
        // Pressed while the card is held, this takes back the card and not the panel: the click on
        // "upgrades/health" below still needs the panel open. The two presses after the property
        // picture then close the property and the panel.
        stage.Press(Key.Escape);
        table.Release();
        stage.Click("upgrades/health");
        stage.Run(.3f);
        Shoot("property");
        stage.Press(Key.Escape);
        stage.Press(Key.Escape);
        stage.Run(.3f);
        Shoot("goes-on");
        // Moves the clock forward instead of playing 90 seconds; the second that follows lets the
        // battle react.
        table.Clock.ElapsedTime = 90;
        stage.Run(1);
        Shoot("rush");
        stage.Press(Key.Escape);
        stage.Run(.5f);
        Shoot("pause");

        void Shoot(string name) => visit.Shoot($"hud-{name}");
    }

    /// <summary>A skill that asks for a place, on a lane other than its owner's.</summary>
    static void WalkCast(Visit visit)
    {
        visit.OpenHub();
        // All four cards are moths, so one can be played as the owner of the skill and another is
        // left to tap later.
        var table = new CardTable(visit, act: 2, wave: 11, "moth", "moth", "moth", "moth") { Mana = 10 };
        table.Hold("moth", table.OnLane(16, 1));
        table.Release();
        visit.Stage.Run(.5f);
        var moth = Find("moth").First();
        var figure = ((UnitView)moth.Get<UnitController>().View.Needed()).Figure;
        // Clicked before the skill is ready, which is the case this picture is for; the wait for
        // CanActivateManualSkill comes only further down.
        visit.Stage.ClickAt(CardTable.OnScreen(moth.Get<Position>()));
        visit.Stage.Run(.3f);
        visit.Shoot("hud-cast-early");
        table.Mana = 10;
        table.Tap("moth");
        visit.Stage.ClickAt(table.OnLane(21.35f, 0));
        visit.Stage.Run(.5f);
        visit.Shoot("hud-point-ahead");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Until(() => figure.CanActivateManualSkill(CardTable.World), 30);
        // The position is read again, because the moth may have moved during the wait. The pointer
        // is then moved without a click to picture the aim, and the click on the same point casts.
        visit.Stage.ClickAt(CardTable.OnScreen(moth.Get<Position>()));
        Input.Feed(new InputEvent.Moved(table.OnLane(30, 0)));
        visit.Stage.Run(.1f);
        visit.Shoot("hud-cast-aim");
        visit.Stage.ClickAt(table.OnLane(30, 0));
        visit.Stage.Until(() => Find("moth_kid").Count(kid => kid.Get<AssignedLine>().Value == 0) == 3, 5);
        visit.Stage.Run(.5f);
        visit.Shoot("hud-cast");
    }

    /// <summary>In the first act a tower leaves its lane no point for figures.</summary>
    static void WalkShut(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 2, "guard", "post", "finch", "ember") { Mana = 10 };
        table.Tap("finch");
        visit.Stage.ClickAt(table.OnLane(15.7f, 0));
        table.Tap("post");
        // The post is chosen but not yet placed here, so the picture shows the warning that comes
        // with the choice.
        visit.Stage.Run(.5f);
        visit.Shoot("hud-shut-warning");
        visit.Stage.ClickAt(table.OnLane(15.7f, 1));
        table.Tap("guard");
        // The same point where the post was just placed, tried with a figure by tapping; further
        // down it is tried once more by dragging.
        visit.Stage.ClickAt(table.OnLane(15.7f, 1));
        visit.Stage.Run(.5f);
        visit.Shoot("hud-shut");
        visit.Stage.Click("upgradeBuildingsContainer/tower");
        visit.Stage.Run(.5f);
        visit.Shoot("hud-shut-tower");
        table.Hold("guard", table.OnLane(15.7f, 1));
        table.Release();
        visit.Stage.Run(.3f);
        visit.Shoot("hud-shut-dropped");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        visit.Stage.Click("pause/backButton");
        visit.Stage.Run(.5f);
        visit.Shoot("hud-give-up");
    }

    /// <summary>
    /// The query is lazy and looks at the world each time it is run, so a wait that calls it in its
    /// condition sees units born in the meantime.
    /// </summary>
    static IEnumerable<Entity> Find(string unit) =>
        CardTable.World.Having<UnitData>().Where(entity => entity.Get<UnitData>().UnitInfo.Id == unit);

    /// <summary>What a player sees who has come far.</summary>
    static void WalkLate(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub();
        var upgrades = Visit.Get<MetaUpgradeManager>();
        // The loop has no body: it buys free upgrades until UpgradeCategory returns false. This
        // happens before the table is laid, so the battle begins with them.
        while (upgrades.UpgradeCategory(UnitPropertyCategoryKeys.economy, free: true)) { }
        upgrades.Upgrade(UnitPropertyKeys.rewardUnitSoft, "", levelsCount: 10, free: true);
        var table = new CardTable(visit, act: 7, wave: 5, "rime", "arrows", "brann", "inkwell");
        // the boss is the third step
        visit.State.BattleState.BattleInfo.Needed().NextStep();
        visit.State.BattleState.BattleInfo.Needed().NextStep();
        // The clock stops over at 90 for 5 seconds before it goes to 180, so the battle also runs
        // with the earlier time and does not skip it.
        table.Clock.ElapsedTime = 90;
        stage.Run(5);
        table.Clock.ElapsedTime = 180;
        stage.Click("upgradesButton");
        stage.Click("upgrades/economy");
        stage.Run(1.5f);
        visit.Shoot("hud-late");
        // Only moves the pointer, since the name is to appear without a click.
        Input.Feed(new InputEvent.Moved(stage["upgrades/luckCooldown"].WorldRect.Centre));
        stage.Run(.1f);
        visit.Shoot("hud-late-named");
        // Held for 4 seconds and never released, so the picture shows the aim and not the shot.
        table.Hold("arrows", table.OnLane(30, 1));
        stage.Run(4);
        visit.Shoot("hud-late-arrows");
    }
}
