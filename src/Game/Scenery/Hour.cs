namespace Vendral.Game.Scenery;

/// <summary>The light and the weather in which a stage is seen. What an hour leaves out is as at noon.</summary>
[Kind]
public sealed class Hour
{
    public string Id { get; init; } = "";

    /// <summary>In place of the stage's own, from above to the horizon.</summary>
    public Colour[] Sky { get; init; } = [];

    /// <summary>
    /// What colours all scenery but the sky, as light does that shines on it; evenly spread from the mountains' tops to
    /// the front.
    /// </summary>
    public Colour[] Light { get; init; } = [];

    /// <summary>What lies over the scenery, as thick as its colours are opaque; spread in the same way.</summary>
    public Colour[] Mist { get; init; } = [];

    /// <summary>Where it hangs, from the upper left corner; outside of the stage it is not seen.</summary>
    public Vector2 Sun { get; init; } = new(334, 66);

    /// <summary>Hangs there in place of the sun.</summary>
    public bool HasMoon { get; init; }

    /// <summary>Hang from the strings in place of the clouds and light the meadow.</summary>
    public bool HasLanterns { get; init; }

    public Weather? Weather { get; init; }
}

/// <summary>What falls on the stage, behind the figures.</summary>
public sealed class Weather
{
    public required Sprite Sprite { get; init; }

    /// <summary>For the pieces in turn.</summary>
    public Colour[] Colours { get; init; } = [Colour.White];
    public int Count { get; init; } = 40;

    /// <summary>The width of a piece in front.</summary>
    public float Size { get; init; } = 9;

    /// <summary>In a second.</summary>
    public float Speed { get; init; } = 40;

    /// <summary>How far each swings to both sides.</summary>
    public float Sway { get; init; } = 12;

    /// <summary>Degrees by which each tips while it swings.</summary>
    public float Turn { get; init; } = 60;
}
