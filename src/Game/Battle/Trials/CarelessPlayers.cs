using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Trials;

/// <summary>Drags every card onto the middle lane as soon as he can pay for it. A good battle is one that he loses.</summary>
sealed class BlindPlayer(World world, BattleState state, ITimeManager time) : CarelessPlayer(world, state, time, 0.5f)
{
    protected override int Line => Field.Lanes / 2;
}

/// <summary>Is slow, and sends whatever he can pay for towards the enemy who has come nearest.</summary>
sealed class Newcomer(World world, BattleState state, ITimeManager time) : CarelessPlayer(world, state, time, 3)
{
    protected override int Line => Field.Reds().MinBy(red => red.Place.X)?.Lane ?? Field.Lanes / 2;
}

/// <summary>Does not choose among his cards, and has not found out about ultimate skills and iron.</summary>
abstract class CarelessPlayer(World world, BattleState state, ITimeManager time, float attention)
    : TrialPlayer(world, state, time, attention)
{
    protected abstract int Line { get; }

    public override CardMove? Choose(CardHand hand)
    {
        var cards = hand.Cards;
        for (var slot = 0; slot < cards.Count; slot++)
            if (Placement.IsEnoughMana(cards[slot]) && Place(cards[slot]) is { } place)
                return new(slot, Line, place);
        return null;
    }

    /// <summary>A spell falls on the nearest enemy of the lane, and is kept while there is none.</summary>
    Vector2? Place(UnitInfo card)
    {
        var line = Line;
        if (card.MainClass != ClassType.Skill)
            return Placement.Points(card, line).Cast<Vector2?>().FirstOrDefault();
        var nearest = Field.Reds().Where(red => red.Lane == line).MinBy(red => red.Place.X);
        return nearest == null ? null : Placement.CastPoint(card, line, nearest.Place);
    }
}
