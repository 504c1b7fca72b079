namespace Vendral.GameCore.Core;

/// <summary>Tells the second half of a double click on a price from a second purchase. One for a <see cref="Context"/>.</summary>
public sealed class LastPurchase
{
    object? bought;
    double time = double.NegativeInfinity;

    public static LastPurchase Current => Context.Current.Part<LastPurchase>();

    /// <summary>In seconds.</summary>
    public double Age => Loop.Real.Now - time;

    /// <param name="what">The goods, or the button that sells them.</param>
    public void Note(object what) => (bought, time) = (what, Loop.Real.Now);

    public bool IsDoubleClick(object what) => what.Equals(bought) && Loop.Real.Now - time < Input.DoubleClickTime;
}
