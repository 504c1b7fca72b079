namespace Vendral.GameCore.Core;

/// <summary>
/// The one way in which a feature takes crystals. It stands in a <c>using</c>, so that every way out gives back what was
/// reserved: prepare, ask the server if there is one, then <see cref="Spend"/> and hand over the goods in the same frame,
/// at whose end both are saved. Whoever ends the program before that has paid nothing.
/// </summary>
public sealed class CrystalPayment : IDisposable
{
    /// <summary>The same goods are being paid for, or were just now, as after a double click. Nothing to tell the player.</summary>
    public const long AlreadyPaying = -201;

    readonly HashSet<object> goodsBeingPaid = Context.Current.Part<Payments>().Goods;
    readonly IGameAdapter game;
    readonly PDouble price;
    object? goods;

    CrystalPayment(IGameAdapter game, PDouble price) => (this.game, this.price) = (game, price);

    /// <summary>How the preparation ended. A player who has too little was told so.</summary>
    public AsyncResult Result { get; private set; }
    public bool IsReserved { get; private set; }

    /// <summary>Reserves the price; a player who has too little is offered more first.</summary>
    /// <param name="goods">Stands for what is bought: equal goods have one payment at a time.</param>
    public static async Task<CrystalPayment> Prepare(IGameAdapter game, PDouble price, object goods)
    {
        var payment = new CrystalPayment(game, price);
        try
        {
            await payment.Reserve(goods);
            return payment;
        }
        catch
        {
            payment.Dispose();
            throw;
        }
    }

    /// <summary>Takes the price, once. The goods are due only when it answers true.</summary>
    public bool Spend(PlaceOfSpendResources place)
    {
        if (!IsReserved)
            return false;
        IsReserved = false;
        if (!game.SpendHardCurrency(price, place))
            return false;
        LastPurchase.Current.Note(goods.Needed());
        return true;
    }

    public void Dispose()
    {
        if (goods != null)
            goodsBeingPaid.Remove(goods);
        if (IsReserved)
            game.ReleaseHardCurrency(price);
        (goods, IsReserved) = (null, false);
    }

    async Task Reserve(object wanted)
    {
        if (LastPurchase.Current.IsDoubleClick(wanted) || !goodsBeingPaid.Add(wanted))
        {
            Result = AsyncResult.Failure(AlreadyPaying, "These goods are being paid for.");
            return;
        }
        goods = wanted;
        Result = await AsyncResult.Of(
            (onSuccess, onFail) => game.PrepareForSpendHardCurrency(price, onSuccess, onFail)
        );
        IsReserved = Result.Success;
    }

    sealed class Payments
    {
        public HashSet<object> Goods { get; } = [];
    }
}
