using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Store;

/// <summary>What every button that buys for money does: one purchase at a time, and a loader while it runs.</summary>
/// <param name="showLoading">Told true before the purchase and false after it, however it ends.</param>
public sealed class PurchaseFlow(Action<bool> showLoading)
{
    public bool IsLoading { get; private set; }

    /// <summary>While one runs, another is not begun and fails with <see cref="CrystalPayment.AlreadyPaying"/>.</summary>
    public async Task<AsyncResult> Run(Func<Task<AsyncResult>> purchase)
    {
        if (IsLoading)
            return new(CrystalPayment.AlreadyPaying, "The purchase is under way.");
        showLoading(IsLoading = true);
        try
        {
            return await purchase();
        }
        finally
        {
            showLoading(IsLoading = false);
        }
    }
}
