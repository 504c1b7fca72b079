using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.Store;

/// <summary>
/// Stands in for a store, and keeps its books as a real one would. It sells for stage money, which is as scarce as any:
/// the player has a purse that each new day of play time fills up again.
/// </summary>
public sealed class BoxOffice : IStoreService
{
    public const string FileName = "store.json";

    /// <summary>The code that stands for no currency.</summary>
    public const string Currency = "XXX";

    /// <summary>
    /// A clock that is set forward brings new days at will, so each purse wants to be played for: by this many seconds,
    /// which nobody notices who has a week of purses to catch up.
    /// </summary>
    const long PlayForPurse = 600;
    const long MostAhead = 7 * PlayForPurse;

    IReadOnlyList<PurchaseTRZAItem> catalogue = [];
    Books books = Books.Read();

    /// <summary>All modules of a game sell through the same one.</summary>
    public static BoxOffice Shared => Context.Current.Part<BoxOffice>();

    public IReadOnlyList<StoreTransaction> OpenTransactions => books.Open;

    /// <summary>What is left of today's purse. An update may have made it smaller than what is spent already.</summary>
    public decimal Purse =>
        books.Day == Today || PlayedFor + PlayForPurse <= Played + MostAhead ? Math.Max(0, FullPurse - SpentToday) : 0;

    /// <summary>What a day brings.</summary>
    public static decimal FullPurse => decimal.CreateSaturating(StandIns.All.Double("purse"));

    public static long SecondsToNewDay => DateUtils.SecondsInDay - TimeModule.TotalTime % DateUtils.SecondsInDay;

    decimal SpentToday => books.Day == Today ? books.Spent : 0;

    /// <summary>Counted as the calendar does, so that a clock that is set forward and back gains nothing.</summary>
    static long Today => TimeModule.TotalTime / DateUtils.SecondsInDay;

    static long Played => VNGC.Features.Chronometer()?.OnlineTime ?? 0;

    /// <summary>The play that the purses up to now want. A new game begins with less play than the books know of.</summary>
    long PlayedFor => Math.Clamp(books.PlayedFor, Played, Played + MostAhead);

    public Task<AsyncResult> Initialize(IReadOnlyList<PurchaseTRZAItem> catalogue)
    {
        this.catalogue = catalogue;
        return Task.FromResult<AsyncResult>(default);
    }

    public StoreProduct? Find(string productId) =>
        Item(productId) is { } item
            ? new(
                new(Currency, ToText(PriceOf(item)), VNGC.Localization.Get(item.TitleKey)),
                IsOwned: books.Owned.Contains(productId)
            )
            : null;

    public async Task<StoreOutcome> Purchase(string productId, PurchaseModuleType module, string? replaced)
    {
        var item = Item(productId).Needed();
        // of some goods, such as a pass, a second payment would give nothing
        if (books.Open.Any(open => open.ProductId == productId))
            return PurchaseFailureReason.ExistingPurchasePending;
        // who has lost it with his save gets it again without paying twice
        if (books.Owned.Contains(productId))
            return Book(item, price: 0, replaced);

        var answer = await VNGC
            .Features.Alerts()
            .Ask<BoxOfficeAnswer>(tell => new BoxOfficeAlert(item, PriceOf(item), module, tell), isForeground: true);
        if (answer is BoxOfficeAnswer.Cancel or BoxOfficeAnswer.Fail)
            return answer == BoxOfficeAnswer.Cancel
                ? PurchaseFailureReason.UserCancelled
                : PurchaseFailureReason.PaymentDeclined;
        var outcome = Book(item, PriceOf(item), replaced);
        return answer == BoxOfficeAnswer.DeliverLater && outcome.Transaction != null
            ? PurchaseFailureReason.ExistingPurchasePending
            : outcome;
    }

    public bool Confirm(StoreTransaction transaction) =>
        Keep(books with { Open = [.. books.Open.Where(open => open.Id != transaction.Id)] });

    public static string ToText(decimal money) =>
        VNGC.Localization.Get("STORE_MONEY", [AmountUtils.ToPlainString((double)money, "0.00")]);

    /// <summary>What is owned already comes again for nothing.</summary>
    public bool CanPay(PurchaseTRZAItem item) => books.Owned.Contains(item.IapName) || PriceOf(item) <= Purse;

    static decimal PriceOf(PurchaseTRZAItem item) => decimal.CreateSaturating(item.DollarEquivalent);

    static StoreTransaction Transaction(string id, string productId)
    {
        var order = new JsonObject { ["orderId"] = id, ["productId"] = productId };
        var payload = new JsonObject { ["json"] = order.ToJsonString(), ["signature"] = "" };
        return new(id, productId, new JsonObject { ["Payload"] = payload.ToJsonString() }.ToJsonString());
    }

    /// <summary>A file of another version may still have withdrawn what is on sale here, and that has no price.</summary>
    PurchaseTRZAItem? Item(string productId) =>
        catalogue.Where(item => item.IapName == productId).MaxBy(item => item.DollarEquivalent);

    /// <summary>A payment that is not on disk has not happened: money and goods stand in one file.</summary>
    StoreOutcome Book(PurchaseTRZAItem item, decimal price, string? replaced)
    {
        if (price > Purse)
            return PurchaseFailureReason.PaymentDeclined;
        var transaction = Transaction($"{Guid.NewGuid():N}", item.IapName);
        var owned =
            item.Type == ProductType.Consumable
                ? books.Owned
                : [.. books.Owned.Where(other => other != replaced).Union([item.IapName])];
        var playedFor = PlayedFor + (books.Day == Today ? 0 : PlayForPurse);
        return Keep(new([.. books.Open, transaction], owned, Today, SpentToday + price, playedFor))
            ? new StoreOutcome(transaction)
            : PurchaseFailureReason.PurchasingUnavailable;
    }

    bool Keep(Books changed)
    {
        try
        {
            Files.Write(FileName, changed.ToJson().ToJsonString());
            books = changed;
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(BoxOffice), e.Message);
            return false;
        }
    }

    /// <param name="Owned">What is bought only once, such as the subscription.</param>
    /// <param name="Day">On which something was last paid for.</param>
    /// <param name="Spent">On that day.</param>
    /// <param name="PlayedFor">In seconds of play.</param>
    sealed record Books(StoreTransaction[] Open, string[] Owned, long Day, decimal Spent, long PlayedFor)
    {
        public static Books Read()
        {
            var file = Files.ReadJson(FileName);
            return new(
                [.. List("open").Select(open => Transaction(open.Text("id"), open.Text("product")))],
                [.. List("owned").Select(product => product.Scalar()).OfType<string>()],
                file.Get("purse").Long("day"),
                Math.Max(0, decimal.CreateSaturating(file.Get("purse").Double("spent"))),
                file.Get("purse").Long("played_for")
            );

            JsonArray List(string key) => file.Get(key) as JsonArray ?? [];
        }

        public JsonObject ToJson() =>
            new()
            {
                ["open"] = new JsonArray([
                    .. Open.Select(open => new JsonObject { ["id"] = open.Id, ["product"] = open.ProductId }),
                ]),
                ["owned"] = new JsonArray([.. Owned.Select(product => JsonValue.Create(product))]),
                ["purse"] = new JsonObject
                {
                    ["day"] = Day,
                    ["spent"] = Spent,
                    ["played_for"] = PlayedFor,
                },
            };
    }
}
