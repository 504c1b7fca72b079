using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Meta;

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

    /// <summary>An enemy so near is worth the best that a figure can do.</summary>
    const float Near = 5;

    /// <summary>With so much mana he attacks.</summary>
    const float Plenty = 7;

    static readonly Type[] fighters = [typeof(UnitTag), typeof(AssignedLine), typeof(Health), typeof(UnitController)];

    readonly CardPlacement placement;
    readonly Filter units;
    readonly ITimeManager time;
    readonly int lanes;
    float rest;

    public StandInPlayer(World world, BattleState state, ITimeManager time)
    {
        this.time = time;
        placement = new(world);
        units = world.Filter(fighters, typeof(DeadTag), typeof(CastleTag), typeof(NotTargetTag));
        lanes = state.BattleInfo!.Location.Data.LinesCount;
    }

    public void Tick(CardHand hand)
    {
        rest -= time.ScaledDeltaTime;
        if (rest > 0)
            return;
        rest = Attention;
        foreach (var unit in units)
            if (
                unit.Has<PlayerTag>()
                && unit.Get<UnitController>().View is UnitView { Figure: var figure }
                && IsInFight(unit)
            )
                if (figure.CanActivateManualSkill(unit.World))
                    figure.ActivateManualSkill(unit.Get<Position>(), unit.Get<AssignedLine>().Value);
        if (Choose(hand.Cards) is not var (slot, line, place))
            return;
        placement.Place(hand.Cards[slot], line, place);
        hand.Change(slot);
    }

    /// <summary>What he would do now with these cards; null to wait.</summary>
    public CardMove? Choose(IReadOnlyList<UnitInfo> cards)
    {
        var danger = Enumerable.Range(0, lanes).MaxBy(Danger);
        var isHelp = Danger(danger) > 0;
        if (!isHelp && placement.Mana < Plenty)
            return null;
        var line = isHelp ? danger : Enumerable.Range(0, lanes).MinBy(l => Strength(l, false) - Strength(l, true));
        for (var slot = 0; slot < cards.Count; slot++)
            if (placement.IsEnoughMana(cards[slot]) && Place(cards[slot], line) is { } place)
                return new(slot, line, place);
        return null;
    }

    /// <summary>As far ahead as no enemy has come, or where a spell hits somebody; null to keep the card.</summary>
    Vector2? Place(UnitInfo card, int line)
    {
        Entity nearest = default;
        var enemies = 0;
        foreach (var unit in units)
        {
            if (!unit.Has<AITag>())
                continue;
            enemies++;
            if (unit.Get<AssignedLine>().Value == line && !(nearest.Exists && X(nearest) < X(unit)))
                nearest = unit;
        }
        if (card.MainClass == ClassType.Skill)
            return enemies > 1 && nearest.Exists ? placement.CastPoint(card, line, nearest.Get<Position>()) : null;
        var points = placement.Points(card, line).ToList();
        var free = points.FindLastIndex(p => !nearest.Exists || p.X < X(nearest));
        return points.Count == 0 ? null : points[Math.Max(free, 0)];
    }

    static float X(Entity unit) => unit.Get<Position>().Value.X;

    bool IsInFight(Entity unit)
    {
        foreach (var other in units)
            if (
                other.Has<AITag>()
                && other.Get<AssignedLine>() == unit.Get<AssignedLine>()
                && PositionUtils.InRange(unit.Get<Position>(), other.Get<Position>(), Near)
            )
                return true;
        return false;
    }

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
