/*
 * Wraps int, long, float, double and BigInteger in structs that hold one Masked field each and
 * unmask it in Value. Arithmetic reads the plain values, computes with them and sends the result
 * through the implicit conversion to the value constructor, where Masked.Of draws a new key; no
 * struct changes in place. Integers are masked directly, PFloat and PDouble by their bits. Parse
 * and TryParse leave the form and the check to Masked and wrap what it returns.
 */
using System.Numerics;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

// Numbers for amounts, prices and counters, masked in memory. Arithmetic keeps their type; for the exact comparisons
// each turns into its plain number by itself. ToString is the saved form, also of a sum; ToValueString is for people.

[JsonConverter(typeof(ProtectedConverter<PInt, int>))]
public readonly struct PInt : IProtected<PInt, int>
{
    /// <summary>
    /// Both halves are 0 in a default struct, and Masked reads a key of 0 as the number 0, so unset
    /// fields and array elements are valid zeros.
    /// </summary>
    readonly Masked<int> masked;

    PInt(Masked<int> masked) => this.masked = masked;

    public PInt(int value) => masked = Masked<int>.Of(value);

    /// <summary>
    /// Takes the two halves as they are, not an amount: word 6 and key 3 give 6 ^ 3 = 5. With a key
    /// of 0 the word is ignored and the number is 0.
    /// </summary>
    public PInt(int word, int key) => masked = new(word, key);

    public int Value => masked.Value;

    public static implicit operator PInt(int value) => new(value);

    /// <summary>
    /// PInt declares no == or &lt; of its own; this conversion lets both sides be compared as int.
    /// </summary>
    public static implicit operator int(PInt p) => p.Value;

    public static implicit operator PLong(PInt p) => new(p.Value);

    /// <summary>
    /// A float has 24 significant bits, so large numbers round: 16777217 arrives as 16777216.
    /// </summary>
    public static implicit operator PFloat(PInt p) => new(p.Value);

    public static implicit operator PDouble(PInt p) => new(p.Value);

    public static implicit operator PBigInteger(PInt p) => new(p.Value);

    /// <summary>
    /// The value passes through int and back, so the result is the same amount under a newly drawn
    /// key.
    /// </summary>
    public static PInt operator +(PInt a) => a.Value;

    public static PInt operator -(PInt a) => -a.Value;

    public static PInt operator ++(PInt a) => a.Value + 1;

    public static PInt operator --(PInt a) => a.Value - 1;

    /// <summary>
    /// An int operand is wrapped first, so amount + 1 is still a PInt.
    /// </summary>
    public static PInt operator +(PInt a, PInt b) => a.Value + b.Value;

    public static PInt operator -(PInt a, PInt b) => a.Value - b.Value;

    public static PInt operator *(PInt a, PInt b) => a.Value * b.Value;

    /// <summary>0 when divided by 0; the least number stays itself when divided by -1.</summary>
    public static PInt operator /(PInt a, PInt b) =>
        b.Value switch
        {
            0 => 0,
            -1 => -a.Value,
            var by => a.Value / by,
        };

    /// <summary>
    /// Null, a text without exactly three parts and a check that does not match all give 0; three
    /// parts that are no numbers throw.
    /// </summary>
    public static PInt Parse(string? text) => new(Masked<int>.Parse(text));

    /// <summary>
    /// The result tells only whether the text had the form. Three numeric parts with a wrong check
    /// return true with 0; a malformed text returns false, also with 0.
    /// </summary>
    public static bool TryParse(string? text, out PInt value)
    {
        var read = Masked<int>.TryParse(text, out var masked);
        value = new(masked);
        return read;
    }

    /// <summary>
    /// Compares amounts, because equal numbers usually have different words and keys. A boxed
    /// number of another type is unequal, even the int 5 to a PInt of 5.
    /// </summary>
    public override bool Equals(object? obj) => obj is PInt other && Value == other.Value;

    /// <summary>
    /// Has to come from the value, as Equals does: a hash of word and key would differ between
    /// equal amounts.
    /// </summary>
    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => masked.ToString();
}

/// <summary>
/// The 64-bit counterpart of PInt, with the same rules for masking, division and equality. It
/// declares no conversion to PBigInteger; its Value, a long, has one.
/// </summary>
[JsonConverter(typeof(ProtectedConverter<PLong, long>))]
public readonly struct PLong : IProtected<PLong, long>
{
    readonly Masked<long> masked;

    PLong(Masked<long> masked) => this.masked = masked;

    public PLong(long value) => masked = Masked<long>.Of(value);

    public PLong(long word, long key) => masked = new(word, key);

    public long Value => masked.Value;

    public static implicit operator PLong(long value) => new(value);

    public static implicit operator long(PLong p) => p.Value;

    public static implicit operator PFloat(PLong p) => new(p.Value);

    /// <summary>
    /// A double has 53 significant bits, so beyond 2^53 neighbours merge: 9007199254740993 arrives
    /// as 9007199254740992.
    /// </summary>
    public static implicit operator PDouble(PLong p) => new(p.Value);

    /// <summary>
    /// Keeps the low 32 bits, so 4294967301, which is 2^32 + 5, becomes 5. That is why it has to be
    /// written as a cast.
    /// </summary>
    public static explicit operator PInt(PLong p) => new((int)p.Value);

    public static PLong operator +(PLong a) => a.Value;

    public static PLong operator -(PLong a) => -a.Value;

    public static PLong operator ++(PLong a) => a.Value + 1;

    public static PLong operator --(PLong a) => a.Value - 1;

    /// <summary>
    /// A PInt operand is widened by its own conversion, so PInt + PLong is computed in 64 bits and
    /// gives a PLong.
    /// </summary>
    public static PLong operator +(PLong a, PLong b) => a.Value + b.Value;

    public static PLong operator -(PLong a, PLong b) => a.Value - b.Value;

    public static PLong operator *(PLong a, PLong b) => a.Value * b.Value;

    /// <inheritdoc cref="PInt.op_Division"/>
    public static PLong operator /(PLong a, PLong b) =>
        b.Value switch
        {
            0 => 0,
            -1 => -a.Value,
            var by => a.Value / by,
        };

    public static PLong Parse(string? text) => new(Masked<long>.Parse(text));

    public static bool TryParse(string? text, out PLong value)
    {
        var read = Masked<long>.TryParse(text, out var masked);
        value = new(masked);
        return read;
    }

    public override bool Equals(object? obj) => obj is PLong other && Value == other.Value;

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => masked.ToString();
}

/// <summary>Equal to another that differs by less than 0.01.</summary>
[JsonConverter(typeof(ProtectedConverter<PFloat, float>))]
public readonly struct PFloat : IProtected<PFloat, float>
{
    /// <summary>
    /// XOR needs an integer, so the bits of the float are masked: 1f is held as 1065353216. All
    /// bits 0 mean 0f, so a default struct reads as 0 here too.
    /// </summary>
    readonly Masked<int> masked;

    PFloat(Masked<int> masked) => this.masked = masked;

    public PFloat(float value) => masked = Masked<int>.Of(BitConverter.SingleToInt32Bits(value));

    /// <summary>
    /// Word and key cover the bits, not the amount: 1065353217 and 1 give 1f.
    /// </summary>
    public PFloat(int word, int key) => masked = new(word, key);

    public float Value => BitConverter.Int32BitsToSingle(masked.Value);

    public static implicit operator PFloat(float value) => new(value);

    public static implicit operator float(PFloat p) => p.Value;

    public static implicit operator PDouble(PFloat p) => new(p.Value);

    /// <summary>
    /// Cuts toward zero: 2.9 becomes 2, and -2.9 becomes -2.
    /// </summary>
    public static explicit operator PInt(PFloat p) => new((int)p.Value);

    public static explicit operator PLong(PFloat p) => new((long)p.Value);

    /// <summary>
    /// Goes through long, so the fraction is cut and the result lies in the range of long, though
    /// PBigInteger can hold more.
    /// </summary>
    public static explicit operator PBigInteger(PFloat p) => new((long)p.Value);

    public static PFloat operator +(PFloat a) => a.Value;

    public static PFloat operator -(PFloat a) => -a.Value;

    public static PFloat operator ++(PFloat a) => a.Value + 1;

    public static PFloat operator --(PFloat a) => a.Value - 1;

    public static PFloat operator +(PFloat a, PFloat b) => a.Value + b.Value;

    public static PFloat operator -(PFloat a, PFloat b) => a.Value - b.Value;

    public static PFloat operator *(PFloat a, PFloat b) => a.Value * b.Value;

    /// <summary>
    /// Needs no case for 0 as PInt does: float division by 0 throws nothing and gives infinity, or
    /// NaN for 0 / 0.
    /// </summary>
    public static PFloat operator /(PFloat a, PFloat b) => a.Value / b.Value;

    /// <summary>
    /// The margin absorbs rounding left by arithmetic. Such equality does not carry over: 1.000
    /// equals 1.008 and that equals 1.016, but the first and the last differ.
    /// </summary>
    public static bool operator ==(PFloat a, PFloat b) => MathF.Abs(a.Value - b.Value) < .01f;

    public static bool operator !=(PFloat a, PFloat b) => MathF.Abs(a.Value - b.Value) > .01f;

    /// <summary>
    /// Expects masked bits, not a decimal: "1.5" has no three parts and gives 0. The saved form of
    /// a PInt passes the check as well, but its number is then taken as the bits of a float.
    /// </summary>
    public static PFloat Parse(string? text) => new(Masked<int>.Parse(text));

    public static bool TryParse(string? text, out PFloat value)
    {
        var read = Masked<int>.TryParse(text, out var masked);
        value = new(masked);
        return read;
    }

    public override bool Equals(object? obj) => obj is PFloat other && MathF.Abs(Value - other.Value) < .001f;

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => masked.ToString();
}

/// <summary>Equal to another that differs by less than 0.00001.</summary>
[JsonConverter(typeof(ProtectedConverter<PDouble, double>))]
public readonly struct PDouble : IProtected<PDouble, double>
{
    /// <summary>
    /// Holds the 64 bits of the double, as PFloat does with 32: 1.0 is kept as 4607182418800017408.
    /// </summary>
    readonly Masked<long> masked;

    PDouble(Masked<long> masked) => this.masked = masked;

    public PDouble(double value) => masked = Masked<long>.Of(BitConverter.DoubleToInt64Bits(value));

    public PDouble(long word, long key) => masked = new(word, key);

    public double Value => BitConverter.Int64BitsToDouble(masked.Value);

    public static implicit operator PDouble(double value) => new(value);

    public static implicit operator double(PDouble p) => p.Value;

    public static explicit operator PInt(PDouble p) => new((int)p.Value);

    public static explicit operator PLong(PDouble p) => new((long)p.Value);

    /// <summary>
    /// Rounds to the nearest float, which keeps about 7 digits of the double's 15.
    /// </summary>
    public static explicit operator PFloat(PDouble p) => new((float)p.Value);

    public static explicit operator PBigInteger(PDouble p) => new((long)p.Value);

    public static PDouble operator +(PDouble a) => a.Value;

    public static PDouble operator -(PDouble a) => -a.Value;

    public static PDouble operator ++(PDouble a) => a.Value + 1;

    public static PDouble operator --(PDouble a) => a.Value - 1;

    public static PDouble operator +(PDouble a, PDouble b) => a.Value + b.Value;

    public static PDouble operator -(PDouble a, PDouble b) => a.Value - b.Value;

    public static PDouble operator *(PDouble a, PDouble b) => a.Value * b.Value;

    public static PDouble operator /(PDouble a, PDouble b) => a.Value / b.Value;

    /// <summary>
    /// The margin is absolute. From 2^36 on, about 6.9 * 10^10, neighbouring doubles lie farther
    /// apart than that, so two different ones are never equal.
    /// </summary>
    public static bool operator ==(PDouble a, PDouble b) => Math.Abs(a.Value - b.Value) < .00001;

    public static bool operator !=(PDouble a, PDouble b) => Math.Abs(a.Value - b.Value) > .00001;

    public static PDouble Parse(string? text) => new(Masked<long>.Parse(text));

    public static bool TryParse(string? text, out PDouble value)
    {
        var read = Masked<long>.TryParse(text, out var masked);
        value = new(masked);
        return read;
    }

    public override bool Equals(object? obj) => obj is PDouble other && Math.Abs(Value - other.Value) < .001f;

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => masked.ToString();
}

/// <summary>
/// Whole numbers without an upper limit, so sums and products do not overflow. Unlike PInt and
/// PLong it declares its own comparisons.
/// </summary>
[JsonConverter(typeof(ProtectedConverter<PBigInteger, BigInteger>))]
public readonly struct PBigInteger : IProtected<PBigInteger, BigInteger>
{
    readonly Masked<BigInteger> masked;

    PBigInteger(Masked<BigInteger> masked) => this.masked = masked;

    public PBigInteger(BigInteger value) => masked = Masked<BigInteger>.Of(value);

    public PBigInteger(BigInteger word, BigInteger key) => masked = new(word, key);

    public BigInteger Value => masked.Value;

    public static implicit operator PBigInteger(BigInteger value) => new(value);

    /// <summary>
    /// C# does not chain two user-defined conversions, so a long would not reach PBigInteger by way
    /// of BigInteger. This one allows amount * 2.
    /// </summary>
    public static implicit operator PBigInteger(long value) => new(value);

    public static implicit operator BigInteger(PBigInteger p) => p.Value;

    public static PBigInteger operator +(PBigInteger a) => a.Value;

    public static PBigInteger operator -(PBigInteger a) => -a.Value;

    public static PBigInteger operator ++(PBigInteger a) => a.Value + 1;

    public static PBigInteger operator --(PBigInteger a) => a.Value - 1;

    public static PBigInteger operator +(PBigInteger a, PBigInteger b) => a.Value + b.Value;

    public static PBigInteger operator -(PBigInteger a, PBigInteger b) => a.Value - b.Value;

    public static PBigInteger operator *(PBigInteger a, PBigInteger b) => a.Value * b.Value;

    /// <summary>
    /// Cuts toward zero, so 7 / 2 is 3. Division by 0 throws DivideByZeroException, unlike in PInt;
    /// -1 needs no case, as there is no least number to overflow.
    /// </summary>
    public static PBigInteger operator /(PBigInteger a, PBigInteger b) => a.Value / b.Value;

    /// <summary>
    /// An int or long on the other side is wrapped first and then compared as a BigInteger, without
    /// rounding.
    /// </summary>
    public static bool operator <(PBigInteger a, PBigInteger b) => a.Value < b.Value;

    public static bool operator >(PBigInteger a, PBigInteger b) => a.Value > b.Value;

    public static bool operator <=(PBigInteger a, PBigInteger b) => a.Value <= b.Value;

    public static bool operator >=(PBigInteger a, PBigInteger b) => a.Value >= b.Value;

    public static bool operator ==(PBigInteger a, PBigInteger b) => a.Value == b.Value;

    public static bool operator !=(PBigInteger a, PBigInteger b) => a.Value != b.Value;

    public static PBigInteger Parse(string? text) => new(Masked<BigInteger>.Parse(text));

    /// <summary>
    /// False leaves value at 0, so a caller that must tell a stored 0 from a malformed text has to
    /// look at the result.
    /// </summary>
    public static bool TryParse(string? text, out PBigInteger value)
    {
        var read = Masked<BigInteger>.TryParse(text, out var masked);
        value = new(masked);
        return read;
    }

    public override bool Equals(object? obj) => obj is PBigInteger other && Value == other.Value;

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => masked.ToString();
}
