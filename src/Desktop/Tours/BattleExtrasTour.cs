using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Battle.Bonuses;
using Vendral.GameCore.Features;
using Health = Vendral.Game.Battle.Components.Gauge<Vendral.Game.Battle.Components.HealthRule>;
using Timer = Vendral.Game.Battle.Components.Timer;

namespace Vendral.Desktop.Tours;

/// <summary>The panels of towers, the choice of bonuses, and a hero who comes back.</summary>
sealed class BattleExtrasTour : Tour
{
    /// <summary>Iron that has to be gained for the first choice of bonuses, and then for the second.</summary>
    public const int FirstOffer = 16;
    public const int SecondOffer = 44;

    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["towers"] = WalkTowers, ["bonuses"] = WalkBonuses };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["returning-hero"] = WalkHero, ["rising-tower"] = WalkRisingTower };

    /// <summary>Places a card on the first point of a lane.</summary>
    public static Entity Place(Visit visit, CardTable table, string card, int line)
    {
        table.Mana = 10;
        table.Hold(card, table.OnLane(16, line));
        table.Release();
        visit.Stage.Run(.6f);
        return CardTable.World.Having<UnitData>().First(IsPlaced);

        bool IsPlaced(Entity unit) =>
            unit.Has<PlayerTag>()
            && unit.Get<UnitData>().UnitInfo.Id == CardTable.IdOf(card)
            && unit.Get<AssignedLine>().Value == line;
    }

    public static void ClickOn(Visit visit, Entity tower)
    {
        visit.Stage.ClickAt(CardTable.OnScreen(tower.Get<Position>() + new Vector2(0, .5f)));
        visit.Stage.Run(.2f);
    }

    /// <summary>Gains iron until a choice of bonuses stands ready.</summary>
    public static void Earn(Visit visit, int iron)
    {
        Visit.Get<CurrencyMultiplyManager>().SetCurrency(CurrencyType.Battle, iron);
        // it lets the player finish his move, and has an entrance
        visit.Stage.Run(2);
    }

    public static void FellHero(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 2, "ember", "guard", "finch", "post");
        Place(visit, table, "ember", 1).Get<Health>().SetValue(0);
        visit.Stage.Run(2);
    }

    static void WalkHero(Visit visit)
    {
        FellHero(visit);
        visit.Shoot("returning-hero-waits");
        visit.Stage.Until(() => CardTable.World.Having<HeroTag>().Any(hero => !hero.IsDead()), 30);
        visit.Stage.Run(4);
        visit.Shoot("returning-hero-back");
    }

    static void WalkRisingTower(Visit visit)
    {
        visit.OpenHub();
        var tower = Place(visit, new CardTable(visit, act: 1, wave: 2, "post", "post", "post", "post"), "post", 1);
        ClickOn(visit, tower);
        visit.Shoot("rising-tower-waits");
        tower.Get<BuildingTime>().Timer.Get<Timer>().SetTime(0);
        visit.Stage.Run(.8f);
        visit.Shoot("rising-tower");
    }

    static void WalkTowers(Visit visit)
    {
        visit.OpenHub();
        var table = new CardTable(visit, act: 2, wave: 1, "post", "mortar", "inkwell", "box");
        string[] cards = ["post", "mortar", "inkwell"];
        var towers = cards.Select((card, line) => Place(visit, table, card, line)).ToList();
        foreach (var (card, tower) in cards.Zip(towers))
        {
            ClickOn(visit, tower);
            visit.Shoot($"towers-{card}");
            visit.Stage.Run(Input.DoubleClickTime);
            ClickOn(visit, tower);
        }
    }

    static void WalkBonuses(Visit visit)
    {
        visit.SeesBonuses = true;
        HintTour.OpenHub(visit);
        _ = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        Earn(visit, FirstOffer);
        visit.Shoot("bonuses-first");
        visit.Stage.Click("bonusContainer/btnSelect");

        var picker = visit.Stage["bonusContainer"].Need<BonusContainer>();
        foreach (
            var gifts in Visit.Get<IConfigsProvider>().GetConfig<BonusConfig>().Needed().BonusItems[^1].Rewards.Chunk(3)
        )
        {
            picker.ShowBonus(gifts, CardTable.World);
            visit.Stage.Run(1);
            visit.Shoot($"bonuses-{gifts[0].Id}");
        }
    }
}
