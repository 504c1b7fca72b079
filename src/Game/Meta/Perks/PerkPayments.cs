using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.Meta.Perks;

static class PerkPayments
{
    /// <summary>
    /// Pays for a condition. It is met and its timer started within the same pass of the systems, and the wallet's save
    /// follows at the frame's end, so no document holds one without the other.
    /// </summary>
    /// <param name="target">What the money is for, as statistics call it.</param>
    public static bool TryPay(this Purchases purchases, Price price, string target) =>
        purchases.TryBuy(new(price, target, Deliver: () => { }));
}
