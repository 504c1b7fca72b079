using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>What the player meets only after some battles.</summary>
public enum Attraction
{
    Acts,
    Pass,
    Almanac,
    Mine,
    Calendar,
    Takings,
    WatchPosts,
    Bonuses,
    Carousel,
}

/// <summary>When each attraction opens, so that they come one by one over the first days.</summary>
public sealed class OpeningsConfig : BaseConfig
{
    public IReadOnlyList<Opening> Openings { get; init; } = [];

    /// <summary>Makes no garbage: the main menu asks in every frame.</summary>
    public Opening this[Attraction attraction]
    {
        get
        {
            for (var i = 0; i < Openings.Count; i++)
                if (Openings[i].Of == attraction)
                    return Openings[i];
            throw new KeyNotFoundException($"Nothing says when {attraction} opens.");
        }
    }
}

public sealed class Opening
{
    public Attraction Of { get; init; }

    /// <summary>Waves of the storyline.</summary>
    public int Wins { get; init; }

    /// <summary>Won or lost.</summary>
    public int Battles { get; init; }

    /// <summary>The first one in which it is open, as the player counts them.</summary>
    public int Act { get; init; }
}
