using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Trials;

/// <summary>Who plays the player's side of a battle that fights itself.</summary>
public enum PlayerKind
{
    /// <summary>See <see cref="StandInPlayer"/>.</summary>
    Thinker,

    /// <summary>See <see cref="BlindPlayer"/>.</summary>
    Blind,

    /// <summary>See <see cref="Newcomer"/>.</summary>
    Newcomer,

    /// <summary>The castles are left to themselves.</summary>
    Nobody,
}

/// <summary>The card of a place in the hand, and where it is played.</summary>
public readonly record struct CardMove(int Slot, int Line, Vector2 Place);

/// <summary>Somebody in the player's place. He looks at the field now and then, and plays at most one card each time.</summary>
/// <param name="attention">Seconds between two looks.</param>
public abstract class TrialPlayer(World world, BattleState state, ITimeManager time, float attention)
{
    float rest;

    private protected CardPlacement Placement { get; } = new(world);
    private protected FieldSight Field { get; } = new(world, state.BattleInfo.Needed().Location.Data.LinesCount);

    public static TrialPlayer? Of(PlayerKind kind, World world, BattleState state, ITimeManager time) =>
        kind switch
        {
            PlayerKind.Thinker => new StandInPlayer(world, state, time),
            PlayerKind.Blind => new BlindPlayer(world, state, time),
            PlayerKind.Newcomer => new Newcomer(world, state, time),
            PlayerKind.Nobody => null,
            _ => throw new ArgumentOutOfRangeException(nameof(kind)),
        };

    public void Tick(CardHand hand)
    {
        rest -= time.ScaledDeltaTime;
        if (rest > 0)
            return;
        rest = attention;
        ActBesideCards();
        if (Choose(hand) is not var (slot, line, place))
            return;
        Placement.Place(hand.Cards[slot], line, place);
        hand.Change(slot);
    }

    /// <summary>What he would do now with these cards; null to wait.</summary>
    public abstract CardMove? Choose(CardHand hand);

    /// <summary>Takes one of the bonuses on offer; who does not read them takes the first.</summary>
    public virtual RewardBonus ChooseBonus(IReadOnlyList<RewardBonus> offer) => offer[0];

    public virtual void ActBesideCards() { }
}
