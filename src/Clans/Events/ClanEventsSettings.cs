using Vendral.Clans.Events;

namespace Vendral.Clans.Core;

public sealed partial class ClansConfiguration
{
    public ClanEventsSettings ClanEvents { get; init; } = new();
}

/// <summary>Which clan events a game offers, and the templates of their cards, each with an <see cref="EventCard"/> at its root.</summary>
public sealed partial class ClanEventsSettings
{
    public bool BattleEventEnabled { get; init; }
    public string? BattleEventCard { get; init; }

    /// <summary>For the event itself: it has no card on the landing.</summary>
    public bool VersusEventEnabled { get; init; }
    public string? VersusEventCard { get; init; }

    /// <summary>The landing and the pages offer it.</summary>
    public bool IsEventSupported(EventType type) => type == EventType.Battle && BattleEventEnabled;

    public string? CardOf(EventType? type) =>
        type switch
        {
            EventType.Battle => BattleEventCard,
            EventType.Versus => VersusEventCard,
            _ => null,
        };
}

public sealed partial class ClanParams
{
    public ClanEventsParams Events { get; init; } = new();
}

/// <summary>Each event adds its own part beside its code.</summary>
public sealed partial class ClanEventsParams;
