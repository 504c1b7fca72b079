namespace Vendral.Engine;

/// <summary>A piece of music: one chord a bar, and parts that play to them. Its end leads into its start.</summary>
sealed class Tune : Recipe
{
    internal sealed class Part : Voice
    {
        /// <summary>Names the part for a tune that inherits it.</summary>
        public string Id { get; init; } = "";

        /// <summary>The lowest note for what is taken from the chords.</summary>
        public Note Low { get; init; } = new(48);

        /// <summary>Doubled an octave above.</summary>
        public bool Octaves { get; init; }

        /// <summary>A shorter line than the tune begins again.</summary>
        public required Score Notes { get; init; }
    }

    public Tune() => Drive = 1.6f;

    /// <summary>Beats a minute.</summary>
    public float Tempo { get; init; } = 120;

    /// <summary>Beats of a bar.</summary>
    public int Beats { get; init; } = 4;

    /// <summary>Half tones by which all is played higher than written.</summary>
    public int Higher { get; init; }

    /// <summary>How much of the hall is heard.</summary>
    public float Hall { get; init; } = .25f;

    public Chord[] Chords { get; init; } = [];

    public Part[] Parts { get; init; } = [];

    /// <summary>Seconds.</summary>
    public float Bar => 60 * Beats / Tempo;

    public override float Length => Bar * Chords.Length;

    public override string? Lacks =>
        Parts.Any(p => p is not { Notes.Bars.Length: > 0 }) ? "notes in every part"
        : Chords.Length == 0 ? "a chord for each bar"
        : base.Lacks;

    protected override void Fill(Span<float> sound)
    {
        var chance = new Rng(1);
        foreach (var part in Parts)
        {
            var bars = part.Notes.Bars;
            var signs = new List<(Score.Sign Sign, float At, Chord Chord)>();
            for (var i = 0; i < Chords.Length; i++)
            {
                var bar = bars[i % bars.Length];
                for (var j = 0; j < bar.Length; j++)
                    signs.Add((bar[j], 1000 * Bar * (i + j / (float)bar.Length), Chords[i]));
            }
            for (var i = 0; i < signs.Count; i++)
            {
                var (sign, at, chord) = signs[i];
                if (sign.Kind is Score.Kind.Rest or Score.Kind.Hold)
                    continue;
                var next = i + 1;
                while (next < signs.Count && signs[next].Sign.Kind == Score.Kind.Hold)
                    next++;
                var end = next < signs.Count ? signs[next].At : 1000 * Length;
                // no hand strikes evenly
                var gain = (sign.IsLoud ? 1 : .7f) * chance.Range(.92f, 1);
                foreach (var note in Read(sign, chord, part.Low))
                {
                    var ring = part.Shape == Shape.Hold ? Math.Min(part.Ring, .95f * (end - at)) : part.Ring;
                    var hertz = (note with { Number = note.Number + Higher }).Hertz;
                    part.Sing(sound, at, ring, new(hertz), gain, chance);
                    if (part.Octaves)
                        part.Sing(sound, at, ring, new(2 * hertz), gain / 2, chance);
                }
            }
        }
        Vendral.Engine.Hall.Add(sound, Hall);
    }

    static IEnumerable<Note> Read(Score.Sign sign, Chord chord, Note low) =>
        sign.Kind switch
        {
            Score.Kind.Chord => chord.All(low),
            Score.Kind.Step => [chord.Step(sign.Value, low)],
            Score.Kind.Stroke => [low],
            _ => [new(sign.Value)],
        };
}
