using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Trials;

/// <summary>
/// Plays as somebody would who has understood the game: he keeps a spell until it pays, meets an attack under his
/// castle's fire, and else saves up for one push on one lane, each time with the card that fits. He looks at the next
/// card, too: where that is the one that a push lacks, a cheap one fetches it.
/// </summary>
public sealed class StandInPlayer(World world, BattleState state, ITimeManager time)
    : TrialPlayer(world, state, time, attention: 1)
{
    /// <summary>With so much mana he begins a push, and is less choosy with spells.</summary>
    const float Plenty = 9;

    /// <summary>An enemy so near the first point of a lane attacks it.</summary>
    const float Alarm = 9;

    /// <summary>Figures so near each other fight together.</summary>
    const float Together = 6;

    /// <summary>What an enemy counts for against an own figure of the same price: his level is higher.</summary>
    const float Respect = 1.2f;

    /// <summary>So many mana of enemies the castle fells by itself.</summary>
    const float CastleCopes = 1.5f;

    /// <summary>He waits for the best card while no more mana than this is missing.</summary>
    const float Patience = 1.5f;

    /// <summary>So many enemies are worth a card that hits many.</summary>
    const int Crowd = 3;

    /// <summary>How far he expects a bomb to reach.</summary>
    const float Blast = 2.2f;

    /// <summary>An enemy so near is worth an ultimate skill.</summary>
    const float Near = 5;

    /// <summary>With less of its health his castle needs help first.</summary>
    const float Hurt = 0.7f;

    static readonly TypeReward[] forHurtCastle = [TypeReward.Heal, TypeReward.LifestealForKill, TypeReward.HP];

    readonly BattleState battle = state;
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<BattleUpgradeManager> upgrades = new();

    bool IsCastleHurt => Field.CastleShare < Hurt;

    public override CardMove? Choose(CardHand hand)
    {
        var (reds, blues) = (Field.Reds(), Field.Blues());
        var lanes = Enumerable
            .Range(0, Field.Lanes)
            .Select(line => new Lane(line, reds.FindAll(r => r.Lane == line), blues.FindAll(b => b.Lane == line)))
            .ToList();
        if (Cast(hand.Cards, reds) is { } spell)
            return spell;
        var worst = lanes.MaxBy(Threat).Needed();
        if (Threat(worst) > CastleCopes)
            return Send(hand, worst, isDefence: true);
        var best = lanes.MaxBy(Promise).Needed();
        var canJoin = best.Blues.Exists(blue => !blue.Card.IsTower && Field.Advance(blue) < Together);
        return Placement.Mana >= Plenty || canJoin ? Send(hand, best, isDefence: false) : null;
    }

    /// <summary>What helps a hurt castle, or else what makes it hit harder.</summary>
    public override RewardBonus ChooseBonus(IReadOnlyList<RewardBonus> offer) =>
        offer.FirstOrDefault(bonus => forHurtCastle.Contains(bonus.TypeReward) == IsCastleHurt) ?? offer[0];

    public override void ActBesideCards()
    {
        UseUltimates();
        SpendIron();
    }

    sealed record Lane(int Line, List<SeenUnit> Reds, List<SeenUnit> Blues)
    {
        /// <summary>The enemies whom a new figure meets first.</summary>
        public List<SeenUnit> Vanguard => Reds.FindAll(red => red.Place.X < Reds.Min(r => r.Place.X) + Together);
    }

    /// <summary>By how many mana those who attack a lane outweigh those who can stop them.</summary>
    float Threat(Lane lane) =>
        lane.Reds.Exists(red => Field.Advance(red) < Alarm)
            ? Respect * lane.Vanguard.Sum(red => red.Worth)
                - lane.Blues.Where(blue => Field.Advance(blue) < Alarm + Together).Sum(blue => blue.Worth)
            : 0;

    /// <summary>Where his own are strongest; of empty lanes the one with the fewest enemies.</summary>
    static float Promise(Lane lane) =>
        lane.Blues.Where(blue => !blue.Card.IsTower).Sum(blue => blue.Worth) - 0.1f * lane.Reds.Sum(red => red.Worth);

    CardMove? Send(CardHand hand, Lane lane, bool isDefence)
    {
        var cards = hand.Cards;
        var choice = Enumerable
            .Range(0, cards.Count)
            .Where(slot => !cards[slot].IsSpell && cards[slot].Price <= Placement.Mana + Patience)
            .OrderByDescending(slot => Fit(cards[slot], lane, isDefence))
            .ToList();
        if (!isDefence && choice.Count > 0 && !hand.Next.IsSpell)
            if (Fit(hand.Next, lane, false) > Math.Max(0, Fit(cards[choice[0]], lane, false)))
                choice = [.. choice.OrderBy(slot => cards[slot].Price)];
        foreach (var slot in choice)
            if (Place(cards[slot], lane, isDefence) is { } place)
                return Placement.IsEnoughMana(cards[slot]) ? new(slot, lane.Line, place) : null;
        return null;
    }

    /// <summary>How well a card answers what stands on the lane; 0 for neither well nor badly.</summary>
    static int Fit(UnitInfo card, Lane lane, bool isDefence)
    {
        var reds = lane.Vanguard;
        var isCovered = lane.Blues.Exists(blue => blue.Card.IsShield);
        var againstThem =
            card.HitsMany && reds.Count >= Crowd ? 3
            : card.IsSquad && reds.Exists(red => red.Card.HitsMany) ? -3
            : card.IsSquad && isDefence && reds.Count < Crowd ? 2
            : 0;
        var withOwn =
            card.IsTower ? (card.Shoots == isDefence ? 2 : -4)
            : card.IsShield ? (isCovered ? 0 : 2)
            : card.Shoots && isCovered ? 2
            : 0;
        return againstThem + withOwn;
    }

    /// <summary>Next to the castle, or in a push as far ahead as no enemy has come; null where there is no room.</summary>
    Vector2? Place(UnitInfo card, Lane lane, bool isDefence)
    {
        var points = Placement.Points(card, lane.Line).ToList();
        if (points.Count == 0)
            return null;
        var front = lane.Reds.Select(red => red.Place.X).DefaultIfEmpty(float.MaxValue).Min();
        var staysHome = isDefence || card.SubClass == ClassType.Economical;
        return points[staysHome ? 0 : Math.Max(points.FindLastIndex(point => point.X < front), 0)];
    }

    /// <summary>A spell that fells its price, where it fells most.</summary>
    CardMove? Cast(IReadOnlyList<UnitInfo> cards, List<SeenUnit> reds)
    {
        for (var slot = 0; slot < cards.Count && reds.Count > 0; slot++)
        {
            var card = cards[slot];
            if (!card.IsSpell || !Placement.IsEnoughMana(card))
                continue;
            var power = heroes.Value.GetStatValue(card.Id, StatKeys.Power);
            var aim = reds.MaxBy(Felled).Needed();
            var enough = card.Price * (Placement.Mana < Plenty ? 1 : 0.75f);
            if (Felled(aim) >= enough && Placement.CastPoint(card, aim.Lane, aim.Place) is { } place)
                return new(slot, aim.Lane, place);

            float Felled(SeenUnit at) =>
                Victims(card, at, reds).Sum(red => red.Worth * Math.Min(1, power / Math.Max(red.Health, 1)));
        }
        return null;
    }

    static IEnumerable<SeenUnit> Victims(UnitInfo spell, SeenUnit aim, List<SeenUnit> reds) =>
        spell.Aim switch
        {
            SpellAim.Field => reds,
            SpellAim.Lane when spell.HitsAll => reds.Where(red => red.Lane == aim.Lane),
            SpellAim.Lane => reds.Where(red => red.Lane == aim.Lane).OrderBy(red => red.Health).TakeLast(1),
            _ => reds.Where(red => PositionUtils.InRange(red.Place, aim.Place, Blast)),
        };

    void UseUltimates()
    {
        var reds = Field.Reds();
        foreach (var blue in Field.Blues())
            if (
                blue.Entity.Get<UnitController>().View is UnitView { Figure: var figure }
                && figure.CanActivateManualSkill(blue.Entity.World)
                && reds.Exists(red => red.Lane == blue.Lane && PositionUtils.InRange(blue.Place, red.Place, Near))
            )
                figure.ActivateManualSkill(blue.Place, blue.Lane);
    }

    /// <summary>On walls for a hurt castle, or else on its shot; on the other once that is as strong as can be.</summary>
    void SpendIron()
    {
        var (first, second) = (UnitPropertyKeys.damage, UnitPropertyKeys.health);
        if (IsCastleHurt)
            (first, second) = (second, first);
        var isDone = battle.PropertiesInfo.Needed().GetProperty(first) is not { IsMaxLevel: false };
        upgrades.Value.Upgrade(isDone ? second : first, "", 1, false);
    }
}
