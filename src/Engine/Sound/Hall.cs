namespace Vendral.Engine;

/// <summary>The hall in which music is played: many late, dull echoes of it.</summary>
static class Hall
{
    // no two echoes fall together: their lengths have no common divisor
    static readonly int[] echoes = [1557, 1617, 1491, 1422];
    static readonly int[] blurs = [225, 556];

    /// <summary>Adds a share of the echoes. The sound is heard as a loop, so those of its end lie over its start.</summary>
    public static void Add(Span<float> sound, float share)
    {
        using var room = new Scratch<float>(sound.Length);
        var late = room.Span;
        foreach (var length in echoes)
        {
            var line = new float[length];
            var (place, dull) = (0, 0f);
            // what comes before the start only fills the hall
            for (var i = -Math.Min(sound.Length, 2 * Clip.Rate); i < sound.Length; i++)
            {
                ref var echo = ref line[place];
                place = (place + 1) % length;
                var at = i < 0 ? i + sound.Length : i;
                if (i >= 0)
                    late[at] += echo / echoes.Length;
                dull = echo * .7f + dull * .3f;
                echo = sound[at] + dull * .82f;
            }
        }
        foreach (var length in blurs)
        {
            var line = new float[length];
            var place = 0;
            for (var i = -Math.Min(late.Length, 16 * length); i < late.Length; i++)
            {
                ref var held = ref line[place];
                place = (place + 1) % length;
                var at = i < 0 ? i + late.Length : i;
                var now = late[at];
                if (i >= 0)
                    late[at] = held - now / 2;
                held = now + held / 2;
            }
        }
        for (var i = 0; i < sound.Length; i++)
            sound[i] += late[i] * share;
    }
}
