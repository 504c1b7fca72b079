namespace Vendral.Engine;

/// <summary>A short sound of several layers, maybe struck more than once.</summary>
[Kind("Sound")]
sealed class Effect : Recipe
{
    internal sealed class Layer : Voice
    {
        /// <summary>Noise needs none.</summary>
        public Tones Tones { get; init; } = new([new Tone(1000)]);

        /// <summary>Milliseconds before it begins.</summary>
        public float At { get; init; }

        /// <summary>How long the last of several tones rings, where not as long as the others.</summary>
        public float Last { get; init; }

        public float End => At + Ring * (Tones.Steps.Length - 1) + Math.Max(Ring, Last);
    }

    public Layer[] Layers { get; init; } = [];

    /// <summary>How often the whole is struck.</summary>
    public int Times { get; init; } = 1;

    /// <summary>Milliseconds from one stroke to the next.</summary>
    public float Every { get; init; }

    public override float Length => ((Times - 1) * Every + Layers.Max(l => l.End)) / 1000;

    public override string? Lacks =>
        Layers.Length == 0 ? "at least one layer"
        : Layers.Any(l => l is not { Ring: > 0, At: >= 0 }) ? "layers that ring for a while, from 0 ms on"
        : Layers.Any(l => l.Tones.Steps.Length == 0) ? "a tone in every layer"
        : base.Lacks;

    protected override void Fill(Span<float> sound)
    {
        var chance = new Rng(1);
        for (var stroke = 0; stroke < Times; stroke++)
            foreach (var layer in Layers)
            {
                var at = stroke * Every + layer.At;
                var steps = layer.Tones.Steps;
                for (var i = 0; i < steps.Length; i++, at += layer.Ring)
                    foreach (var tone in steps[i])
                        layer.Sing(
                            sound,
                            at,
                            i == steps.Length - 1 ? Math.Max(layer.Ring, layer.Last) : layer.Ring,
                            tone.Pick(chance),
                            1f / steps[i].Length,
                            chance
                        );
            }
    }
}
