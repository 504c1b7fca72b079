using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Trials;

/// <summary>The card of a place in the hand, and where it is played.</summary>
public readonly record struct CardMove(int Slot, int Line, Vector2 Place);

/// <summary>
/// Plays the player's side by a plain plan: first help the lane that is in danger, then attack where it is easiest once
/// there is mana to spare, and keep spells for when they pay.
/// </summary>
public sealed class StandInPlayer
{
    /// <summary>Seconds between two looks at the field.</summary>
    const float Attention = 0.5f;

    const float NewcomerAttention = 3;

    /// <summary>An enemy so near is worth the best that a figure can do.</summary>
    const float Near = 5;

    /// <summary>With so much mana he attacks.</summary>
    const float Plenty = 7;

    /// <summary>A spell pays when it fells so much of what it costs.</summary>
    const float FairTrade = 0.75f;

    /// <summary>How far he expects a bomb to reach.</summary>
    const float Blast = 2.2f;

    static readonly Type[] fighters = [typeof(UnitTag), typeof(AssignedLine), typeof(Health), typeof(UnitController)];

    readonly CardPlacement placement;
    readonly Filter units;
    readonly ITimeManager time;
    readonly BattleState state;
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<BattleUpgradeManager> upgrades = new();
    readonly int lanes;
    float rest;

    public StandInPlayer(World world, BattleState state, ITimeManager time)
    {
        (this.time, this.state) = (time, state);
        placement = new(world);
        units = world.Filter(fighters, typeof(DeadTag), typeof(CastleTag), typeof(NotTargetTag));
        lanes = state.BattleInfo.Needed().Location.Data.LinesCount;
    }

    /// <summary>He is slow, and has not found out about ultimate skills and iron yet.</summary>
    public bool IsNewcomer { get; init; }

    public void Tick(CardHand hand)
    {
        rest -= time.ScaledDeltaTime;
        if (rest > 0)
            return;
        rest = IsNewcomer ? NewcomerAttention : Attention;
        if (!IsNewcomer)
        {
            UseUltimates();
            SpendIron();
        }
        if (Choose(hand.Cards) is not var (slot, line, place))
            return;
        placement.Place(hand.Cards[slot], line, place);
        hand.Change(slot);
    }

    /// <summary>What he would do now with these cards; null to wait.</summary>
    public CardMove? Choose(IReadOnlyList<UnitInfo> cards)
    {
        for (var slot = 0; slot < cards.Count; slot++)
            if (
                cards[slot].MainClass == ClassType.Skill
                && placement.IsEnoughMana(cards[slot])
                && Cast(slot, cards[slot]) is { } spell
            )
                return spell;
        var danger = Enumerable.Range(0, lanes).MaxBy(Danger);
        var isHelp = Danger(danger) > 0;
        if (!isHelp && placement.Mana < Plenty)
            return null;
        var line = isHelp ? danger : Enumerable.Range(0, lanes).MinBy(Danger);
        // towers that shoot wait for somebody to shoot at, as long as there is another card
        var choice = Enumerable
            .Range(0, cards.Count)
            .Where(slot => cards[slot].MainClass != ClassType.Skill)
            .OrderBy(slot =>
                !isHelp
                && cards[slot]
                    is { MainClass: ClassType.ProtectiveTower, SubClass: ClassType.Physical or ClassType.Magical }
            );
        foreach (var slot in choice)
            if (placement.IsEnoughMana(cards[slot]) && Place(cards[slot], line) is { } place)
                return new(slot, line, place);
        return null;
    }

    void UseUltimates()
    {
        foreach (var unit in units)
            if (
                unit.Has<PlayerTag>()
                && unit.Get<UnitController>().View is UnitView { Figure: var figure }
                && figure.CanActivateManualSkill(unit.World)
                && IsInFight(unit)
            )
                figure.ActivateManualSkill(unit.Get<Position>(), Lane(unit));
    }

    /// <summary>On the castles' shot and walls in turn.</summary>
    void SpendIron()
    {
        var (shot, walls) = (UnitPropertyKeys.damage, UnitPropertyKeys.health);
        var properties = state.PropertiesInfo.Needed();
        var key = properties.GetProperty(shot)?.Level <= properties.GetProperty(walls)?.Level ? shot : walls;
        upgrades.Value.Upgrade(key, "", 1, false);
    }

    /// <summary>As far ahead as no enemy has come; null where there is no room.</summary>
    Vector2? Place(UnitInfo card, int line)
    {
        var front = Enemies().Where(e => Lane(e) == line).Select(X).DefaultIfEmpty(float.MaxValue).Min();
        var points = placement.Points(card, line).ToList();
        return points.Count == 0
            ? null
            : points[card.SubClass == ClassType.Economical ? 0 : Math.Max(points.FindLastIndex(p => p.X < front), 0)];
    }

    /// <summary>Where it fells most; null to keep it. With mana to spare he is less choosy.</summary>
    CardMove? Cast(int slot, UnitInfo card)
    {
        var enemies = Enemies();
        var power = heroes.Value.GetStatValue(card.Id, StatKeys.Power);
        var enough = card.Data.Needed().Price * (placement.Mana < Plenty ? FairTrade : FairTrade / 2);
        if (enemies.Count == 0)
            return null;
        var aim = enemies.MaxBy(Worth);
        return Worth(aim) >= enough && placement.CastPoint(card, Lane(aim), aim.Get<Position>()) is { } place
            ? new(slot, Lane(aim), place)
            : null;

        float Worth(Entity aim) => Victims(card, aim, enemies).Sum(victim => ManaLost(victim, power));
    }

    static IEnumerable<Entity> Victims(UnitInfo spell, Entity aim, List<Entity> enemies) =>
        spell.SubClass switch
        {
            ClassType.Arrows => enemies,
            ClassType.FireWall => enemies.Where(e => Lane(e) == Lane(aim)),
            ClassType.Thunderbolt =>
            [
                enemies.Where(e => Lane(e) == Lane(aim)).MaxBy(e => e.Get<Health>().CurrentValue),
            ],
            _ => enemies.Where(e => PositionUtils.InRange(e.Get<Position>(), aim.Get<Position>(), Blast)),
        };

    static float ManaLost(Entity victim, float damage)
    {
        var (card, health) = (victim.Get<UnitData>().UnitInfo.Data, victim.Get<Health>());
        return card == null
            ? 0
            : card.Price * Math.Min(damage, health.CurrentValue) / health.TotalValue / Math.Max(card.Count, 1);
    }

    List<Entity> Enemies()
    {
        var enemies = new List<Entity>();
        foreach (var unit in units)
            if (unit.Has<AITag>())
                enemies.Add(unit);
        return enemies;
    }

    static int Lane(Entity unit) => unit.Get<AssignedLine>().Value;

    static float X(Entity unit) => unit.Get<Position>().Value.X;

    bool IsInFight(Entity unit) =>
        Enemies()
            .Exists(e => Lane(e) == Lane(unit) && PositionUtils.InRange(unit.Get<Position>(), e.Get<Position>(), Near));

    /// <summary>By how much the enemy is stronger on a lane.</summary>
    float Danger(int line) => Strength(line, false) - Strength(line, true);

    float Strength(int line, bool isPlayer)
    {
        var sum = 0f;
        foreach (var unit in units)
            if (unit.Get<AssignedLine>().Value == line && unit.Has<PlayerTag>() == isPlayer)
                sum += unit.Get<Health>().CurrentValue;
        return sum;
    }
}
