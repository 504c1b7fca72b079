using System.Globalization;

namespace Vendral.Engine;

/// <summary>A pitch in Hz that may slide to another one, or be drawn from between the two.</summary>
readonly record struct Tone(float From, float To, bool IsDrawn = false)
{
    public Tone(float hertz)
        : this(hertz, hertz) { }

    public Tone Pick(Rng chance) => IsDrawn ? new(chance.Range(From, To)) : this;

    public static Tone Parse(string text)
    {
        var ends = text.Split('>', '~');
        return new(Hertz(ends[0]), Hertz(ends[^1]), text.Contains('~'));
    }

    static float Hertz(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var hertz) ? hertz : Note.Parse(text).Hertz;
}

/// <summary>
/// The tones of a layer: "C5 E5" sound one after the other, "196+294" together; "1200>900" slides, "900~2200" lies
/// somewhere between.
/// </summary>
sealed class Tones(params Tone[][] steps)
{
    public Tone[][] Steps => steps;

    public static Tones Parse(string text) =>
        new([
            .. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(s => s.Split('+').Select(Tone.Parse).ToArray()),
        ]);
}
