using System.Globalization;

namespace Vendral.Engine;

/// <summary>
/// A line of music. "|" parts the bars, and the signs of a bar share its time evenly:
/// "C5" is a note, "1" to "8" a step of the bar's chord, "*" the whole chord, "x" a stroke, "-" holds the one before and
/// "." is silence. A "!" behind makes it louder.
/// </summary>
sealed class Score(Score.Sign[][] bars)
{
    public enum Kind
    {
        Rest,
        Hold,
        Note,
        Step,
        Chord,
        Stroke,
    }

    public readonly record struct Sign(Kind Kind, int Value = 0, bool IsLoud = false);

    public Sign[][] Bars => bars;

    public static Score Parse(string text) =>
        new([
            .. text.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ReadSign).ToArray()),
        ]);

    static Sign ReadSign(string text)
    {
        var name = text.TrimEnd('!');
        var sign = name switch
        {
            "." => new(Kind.Rest),
            "-" => new(Kind.Hold),
            "*" => new(Kind.Chord),
            "x" => new(Kind.Stroke),
            _ when int.TryParse(name, CultureInfo.InvariantCulture, out var step) => new(Kind.Step, step),
            _ => new Sign(Kind.Note, Note.Parse(name).Number),
        };
        return sign with { IsLoud = text.Length > name.Length };
    }
}
