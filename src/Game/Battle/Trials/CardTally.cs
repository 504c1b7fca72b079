using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Trials;

/// <summary>
/// Counts what each card of a battle costs and does, for either side. All is counted in health, and as if the card were
/// at its first level; what a summoned unit does goes to its summoner.
/// </summary>
public sealed class CardTally
{
    /// <summary>Seconds that a blow takes beside its cooldown.</summary>
    const float Swing = 0.35f;

    readonly BattleState state;
    readonly Filter effects;
    readonly HeroesManager heroes = DI.Need<HeroesManager>();

    // by reference: a figure that comes free with the wave equals the card with its face
    readonly Dictionary<UnitInfo, CardEffect> cards = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<Entity, CardEffect?> owners = [];

    public CardTally(World world, BattleState state)
    {
        this.state = state;
        effects = world.Filter([typeof(EffectsContainer)]);
        world.Filter([typeof(SpawnPlayerUnit)]).Entered += OnPlayed;
        world.Filter([typeof(HealthChanged)]).Left += OnHealthChanged;
        world.Filter([typeof(Skill), typeof(Invoker), typeof(ExecutingTag)]).Entered += OnSkill;
        // a shot is gone before its effect is counted
        world.Filter([typeof(CreateEffectsContainer)]).Entered += effect =>
            Find(effect.Get<CreateEffectsContainer>().Effects.Invoker);
        Loop.At(FrameStep.LateUpdate, CountEffects);
    }

    public IEnumerable<CardEffect> Cards => cards.Values;

    /// <summary>Those that come with the wave, or as a gift, cost nothing and do not count.</summary>
    void OnPlayed(Entity request)
    {
        var (card, _, _, level) = request.Get<SpawnPlayerUnit>();
        var army = (card.IsPlayer ? state.PlayerArmy : state.EnemyArmy).Needed();
        if (level > 0 || !ReferenceEquals(army.Units.GetValueOrDefault(card.Id), card))
            return;
        if (!cards.TryGetValue(card, out var effect))
            cards[card] = effect = new(card.Title, card.IsPlayer) { Growth = Growth(card) };
        effect.Played++;
        effect.Mana += card.Data.Needed().Price;
    }

    float Growth(UnitInfo card)
    {
        var level = card.IsPlayer ? 0 : state.EnemyDeck.Cards.Find(c => c.CardId == card.Id).Needed().Level;
        var (key, first) = heroes.GetStats(card.Id, 1).FirstOrDefault();
        return first > 0 ? heroes.GetStats(card.Id, level).GetValueOrDefault(key, first) / first : 1;
    }

    void OnHealthChanged(Entity unit)
    {
        var (changed, full) = (unit.Get<HealthChanged>(), unit.Get<Health>().TotalValue);
        var health = changed.Prev;
        foreach (var change in changed.All)
        {
            // blows at the dying, and heals of the healthy, count for what they changed
            var next = Math.Clamp(health + change.Delta, 0, full);
            if (change.Delta < 0)
            {
                Find(change.Other)?.Dealt += health - next;
                Find(unit)?.Borne += health - next;
            }
            else
                Find(change.Other)?.Help += next - health;
            health = next;
        }
    }

    void OnSkill(Entity skill)
    {
        foreach (var action in skill.Get<Skill>().Blueprint.Data.ActionsOnExecute.Components)
            if (action is AddManaActionComponent gift)
                Find(skill.Get<Invoker>().Entity)?.ManaGiven += gift.Value;
    }

    /// <summary>An effect is worth the blows that it keeps an enemy from, or that it adds to a friend's.</summary>
    void CountEffects()
    {
        foreach (var effect in effects)
        {
            var (target, invoker, _, tasks) = effect.Get<EffectsContainer>();
            if (
                !target.Try<Skills>(out var skills)
                || !skills.BaseSkill.Try<CooldownTrigger>(out var cooldown)
                || !target.Try<Power>(out var power)
            )
                continue;
            var isFighting = skills.BaseSkill.Has<InRangeTag>() || !target.Has<MovementSpeed>();
            var share = 0f;
            foreach (var task in tasks)
                share = Math.Max(
                    share,
                    task switch
                    {
                        MuteEffectTask => 1,
                        SleepingEffectTask when !isFighting => 1,
                        MovementSpeedEffectTask pace when !isFighting => Math.Abs(pace.Percent) / 100,
                        BuffAttackSpeedUnitsEffectTask when isFighting && invoker.Try<Percent>(out var haste) => haste
                            / 100,
                        _ => 0,
                    }
                );
            Find(invoker)?.Help += share * Loop.Step * power / (cooldown.Value + Swing);
        }
    }

    /// <summary>The card behind a unit; remembered, since shots and effects outlast who made them.</summary>
    CardEffect? Find(Entity unit)
    {
        if (owners.TryGetValue(unit, out var card))
            return card;
        return owners[unit] =
            unit.Try<Summoner>(out var summoner) ? Find(summoner.Entity)
            : unit.Try<ParentSkill>(out var parent) && parent.Skill.Try<Invoker>(out var shooter) ? Find(shooter.Entity)
            : unit.Try<UnitData>(out var data) ? cards.GetValueOrDefault(data.UnitInfo)
            : null;
    }
}

public sealed class CardEffect(string title, bool isPlayer)
{
    public string Title => title;
    public bool IsPlayer => isPlayer;

    /// <summary>How many times stronger than at its first level it is.</summary>
    public float Growth { get; init; } = 1;
    public int Played { get; set; }
    public int Mana { get; set; }

    /// <summary>Health that it took from enemies.</summary>
    public float Dealt { get; set; }

    /// <summary>Health that it was hit for.</summary>
    public float Borne { get; set; }

    /// <summary>Health that it healed, and what its stuns, slows and haste were worth.</summary>
    public float Help { get; set; }
    public float ManaGiven { get; set; }

    /// <summary>What the card did for each mana that it cost. The mana that it gave does not count.</summary>
    public float PerMana => (Dealt + Borne + Help) / Mana;

    public void Add(CardEffect other)
    {
        Played += other.Played;
        Mana += other.Mana;
        Dealt += other.Dealt / other.Growth;
        Borne += other.Borne / other.Growth;
        Help += other.Help / other.Growth;
        ManaGiven += other.ManaGiven;
    }
}
