namespace Vendral.GameCore.Core;

/// <summary>
/// Tells the second half of a double click from a second purchase: the next price, or that of other goods, may already
/// lie under the same pointer. One for a <see cref="Context"/>.
/// </summary>
public sealed class LastPurchase
{
    /// <summary>Virtual pixels.</summary>
    const float SamePlace = 8;

    object? bought;
    Vector2 place;
    double time = double.NegativeInfinity;

    public static LastPurchase Current => Context.Current.Part<LastPurchase>();

    /// <param name="what">The goods, or the button that sells them.</param>
    public void Note(object what) => (bought, place, time) = (what, Input.Pointer, Loop.Real.Now);

    public bool IsOf(object what) => what.Equals(bought);

    public bool IsDoubleClick(object what) =>
        Loop.Real.Now - time < Input.DoubleClickTime
        && (IsOf(what) || Vector2.Distance(place, Input.Pointer) < SamePlace);
}
