using System.Globalization;

namespace Vendral.Engine;

/// <summary>A note as a number of half tones; 69 is the A of 440 Hz.</summary>
readonly record struct Note(int Number)
{
    const string Names = "C D EF G A B";

    public float Hertz => 440 * MathF.Pow(2, (Number - 69) / 12f);

    /// <summary>Reads "A4", "Bb3" or "F#5".</summary>
    public static Note Parse(string text)
    {
        var rest = text.AsSpan();
        var step = TakeName(ref rest);
        return step >= 0 && int.TryParse(rest, CultureInfo.InvariantCulture, out var octave)
            ? new(12 * (octave + 1) + step)
            : throw new FormatException($"\"{text}\" is no note like A4, Bb3 or F#5");
    }

    /// <summary>Takes a name off a text: 0 for C up to 11 for B, -1 where there is none.</summary>
    public static int TakeName(ref ReadOnlySpan<char> text)
    {
        var step = text.IsEmpty || text[0] == ' ' ? -1 : Names.IndexOf(text[0]);
        if (step < 0)
            return step;
        text = text[1..];
        if (text is not ['#' or 'b', ..])
            return step;
        step += text[0] == '#' ? 1 : 11;
        text = text[1..];
        return step % 12;
    }
}

/// <summary>A chord like "F", "Dm" or "C7".</summary>
sealed class Chord
{
    readonly int root;
    readonly bool isMinor;
    readonly bool hasSeventh;

    Chord(int root, bool isMinor, bool hasSeventh)
    {
        this.root = root;
        this.isMinor = isMinor;
        this.hasSeventh = hasSeventh;
    }

    public static Chord Parse(string text)
    {
        var kind = text.AsSpan();
        var root = Note.TakeName(ref kind);
        return root >= 0 && kind is "" or "m" or "7" or "m7"
            ? new(root, kind is ['m', ..], kind is [.., '7'])
            : throw new FormatException($"\"{text}\" is no chord like F, Dm or C7");
    }

    /// <summary>The first, third, fifth, seventh or eighth note, the first being the lowest above the given one.</summary>
    public Note Step(int degree, Note low) =>
        Above(
            low,
            root,
            degree switch
            {
                3 => isMinor ? 3 : 4,
                5 => 7,
                7 => 10,
                8 => 12,
                _ => 0,
            }
        );

    /// <summary>All its notes within the octave above the given one, so that neighbouring chords lie close.</summary>
    public IEnumerable<Note> All(Note low)
    {
        yield return Above(low, root);
        yield return Above(low, root + (isMinor ? 3 : 4));
        yield return Above(low, root + 7);
        if (hasSeventh)
            yield return Above(low, root + 10);
    }

    static Note Above(Note low, int step, int further = 0) =>
        new(low.Number + ((step - low.Number) % 12 + 12) % 12 + further);
}
