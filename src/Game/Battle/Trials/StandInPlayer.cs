using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta;

namespace Vendral.Game.Battle.Trials;

/// <summary>
/// Plays the player's side by a plain plan: first help the lane that is in danger, then attack where it is easiest once
/// there is mana to spare, and keep spells for when they pay.
/// </summary>
sealed class StandInPlayer
{
    /// <summary>Seconds between two looks at the field.</summary>
    const float Attention = 0.5f;

    /// <summary>With so much mana he attacks.</summary>
    const float Plenty = 7;

    static readonly Type[] fighters = [typeof(UnitTag), typeof(AssignedLine), typeof(Health), typeof(UnitController)];

    readonly CardHand hand;
    readonly CardPlacement placement;
    readonly Filter units;
    readonly ITimeManager time;
    readonly int lanes;
    float rest;

    public StandInPlayer(World world, BattleState state, ITimeManager time)
    {
        this.time = time;
        hand = new(state.PlayerArmy!);
        placement = new(world);
        units = world.Filter(fighters, typeof(DeadTag), typeof(CastleTag), typeof(NotTargetTag));
        lanes = state.BattleInfo!.Location.Data.LinesCount;
    }

    public void Tick()
    {
        rest -= time.ScaledDeltaTime;
        if (rest > 0)
            return;
        rest = Attention;
        Play();
    }

    void Play()
    {
        var danger = Enumerable.Range(0, lanes).MaxBy(Danger);
        var isHelp = Danger(danger) > 0;
        if (!isHelp && placement.Mana < Plenty)
            return;
        var line = isHelp ? danger : Enumerable.Range(0, lanes).MinBy(l => Strength(l, false) - Strength(l, true));
        for (var slot = 0; slot < CardHand.Size; slot++)
        {
            var card = hand.Cards[slot];
            if (!placement.IsEnoughMana(card) || Place(card, line) is not { } place)
                continue;
            placement.Place(card, line, place);
            hand.Change(slot);
            return;
        }
    }

    Vector2? Place(UnitInfo card, int line)
    {
        if (card.MainClass != ClassType.Skill)
            return placement.Points(card, line).Cast<Vector2?>().LastOrDefault();
        Entity target = default;
        var enemies = 0;
        foreach (var unit in units)
            if (unit.Has<AITag>())
            {
                enemies++;
                target = unit.Get<AssignedLine>().Value == line ? unit : target;
            }
        return enemies > 1 && target.Exists ? placement.CastPoint(card, line, target.Get<Position>()) : null;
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
