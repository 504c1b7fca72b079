namespace Vendral.Engine;

/// <summary>A source of chance that gives the same numbers for a seed on every machine.</summary>
public sealed class Rng(int seed)
{
    /// <summary>Neighbouring seeds give the same numbers, one later; those so far apart have none in common for long.</summary>
    public const int Apart = 1_000_003;

    ulong state = (ulong)seed * 0x9E3779B97F4A7C15 + 0x632BE59BD9B4E019;

    /// <summary>Chance for what is only seen or heard. A battle has its own source, so looks never change it.</summary>
    public static Rng Looks => Context.Current.Part<LooksRng>().Source;

    /// <summary>At least 0 and below 1; something with chance p happens when this is below p.</summary>
    public float Value => (Next() >> 8) / 16777216f;

    public float Range(float a, float b) => a + (b - a) * Value;

    /// <summary>A whole number from a up to, but not including, b.</summary>
    public int Range(int a, int b) => b <= a ? a : a + (int)(Next() * (ulong)(b - a) >> 32);

    uint Next()
    {
        state += 0x9E3779B97F4A7C15;
        var z = state;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return (uint)((z ^ (z >> 31)) >> 32);
    }

    sealed class LooksRng
    {
        public readonly Rng Source = new(Context.Current.Setup.Seed);
    }
}
