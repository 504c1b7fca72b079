using System.Numerics;

namespace Vendral.GameCore.Core;

/// <summary>
/// A whole number that never lies in memory as it is: it is masked with a key of its own, so searching the memory for
/// an amount on the screen finds nothing. Its saved form, check|word|key, reads as 0 when someone changed it.
/// </summary>
readonly struct Masked<T>(T word, T key)
    where T : IBinaryInteger<T>
{
    readonly T word = word;
    readonly T key = key;

    public static Masked<T> Of(T value)
    {
        // odd, so that no key is 0 in any width: that is the mark of a number never set
        var key = T.CreateTruncating(Random.Shared.NextInt64() | 1);
        return new(value ^ key, key);
    }

    public T Value => T.IsZero(key) ? T.Zero : word ^ key;

    public override string ToString() => $"{Check}|{word}|{key}";

    /// <summary>Fails for three parts that are no numbers; all else that is no saved form is 0.</summary>
    public static Masked<T> Parse(string? text) =>
        text?.Split('|') is [var check, var word, var key]
            ? Checked(int.Parse(check), T.Parse(word, null), T.Parse(key, null))
            : default;

    public static bool TryParse(string? text, out Masked<T> value)
    {
        value = default;
        if (
            text?.Split('|') is not [var first, var second, var third, ..]
            || !int.TryParse(first, out var check)
            || !T.TryParse(second, null, out var word)
            || !T.TryParse(third, null, out var key)
        )
            return false;
        value = Checked(check, word, key);
        return true;
    }

    static Masked<T> Checked(int check, T word, T key)
    {
        var read = new Masked<T>(word, key);
        return read.Check == check ? Of(read.Value) : default;
    }

    int Check
    {
        get
        {
            var sum = 0x5bd1e995u;
            foreach (var digit in Value.ToString()!)
                sum = (sum ^ digit) * 0x01000193;
            return (int)(sum ^ (sum >> 15));
        }
    }
}
