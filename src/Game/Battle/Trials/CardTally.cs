using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Trials;

/// <summary>Counts what each card of a battle costs and does, for either side.</summary>
public sealed class CardTally
{
    readonly Dictionary<(string Card, bool IsPlayer), CardEffect> cards = [];

    public CardTally(World world)
    {
        world.Filter([typeof(SpawnPlayerUnit)]).Entered += OnPlayed;
        world.Filter([typeof(HealthChanged)]).Left += OnHealthChanged;
    }

    public IReadOnlyDictionary<(string Card, bool IsPlayer), CardEffect> Cards => cards;

    /// <summary>Those that come with the wave cost nothing and do not count.</summary>
    void OnPlayed(Entity request)
    {
        var (card, _, _, level) = request.Get<SpawnPlayerUnit>();
        if (level > 0)
            return;
        var effect = Of(card.Id, card.IsPlayer);
        effect.Played++;
        effect.Mana += card.Data!.Price;
    }

    void OnHealthChanged(Entity unit)
    {
        var (changed, full) = (unit.Get<HealthChanged>(), unit.Get<Health>().TotalValue);
        var health = changed.Prev;
        foreach (var change in changed.All)
        {
            // blows at the dying, and heals of the healthy, count for what they changed
            var next = Math.Clamp(health + change.Delta, 0, full);
            Find(change.Other)?.Done += Math.Abs(next - health);
            if (change.Delta < 0)
                Find(unit)?.Borne += health - next;
            health = next;
        }
    }

    /// <summary>The card behind a unit, or behind whoever summoned it.</summary>
    CardEffect? Find(Entity unit)
    {
        while (unit.Try<Summoner>(out var summoner) && summoner.Entity.Exists)
            unit = summoner.Entity;
        return unit.Try<UnitData>(out var data) && !unit.Has<CastleTag>()
            ? Of(data.UnitInfo.Id, unit.Has<PlayerTag>())
            : null;
    }

    CardEffect Of(string card, bool isPlayer)
    {
        if (!cards.TryGetValue((card, isPlayer), out var effect))
            cards[(card, isPlayer)] = effect = new();
        return effect;
    }
}

public sealed class CardEffect
{
    public int Played { get; set; }
    public int Mana { get; set; }

    /// <summary>Health that it took from enemies or gave to friends.</summary>
    public float Done { get; set; }

    /// <summary>Health that it was hit for.</summary>
    public float Borne { get; set; }

    public void Add(CardEffect other)
    {
        Played += other.Played;
        Mana += other.Mana;
        Done += other.Done;
        Borne += other.Borne;
    }
}
