/*
 * Checks that crystals paid and goods received reach the save together, whatever comes between: a
 * kill, a failing disk, a refusal, a cancelled answer or too small a purse. Payments and saves are
 * tasks, and Ended lets frames run until one is done. A Witness, once added to the save manager,
 * notes crystals and keys whenever a document is made, so half a purchase would show up there. Two
 * tests stand apart: one counts a battle for a quest, the other searches the method bodies of the
 * game for screens that touch the wallet.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

/// <summary>Paying and being paid, with the save that has to keep both.</summary>
public sealed class PaymentTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each case, so no two cases share a folder. Two
    /// visits within one case do, and the second loads what the first has saved.
    /// </summary>
    readonly TempFolder user = new();

    static IGameAdapter Game => Visit.Get<IGameAdapter>();
    static ISaveManager Saves => Visit.Get<ISaveManager>();
    static SaveFeature SaveFeature => VNGC.Features.Need<SaveFeature>();
    /// <summary>
    /// A new game begins with 50 crystals and 3 keys, and the sums in these tests count from there.
    /// </summary>
    static (double Crystals, double Keys) Purse => (Has(CurrencyType.Hard), Has(CurrencyType.Keys));

    public void Dispose() => user.Dispose();

    /// <summary>
    /// The first visit ends right after the named step and a second one loads the same folder. Only
    /// a finished save turns 50 and 3 into 30 and 10, for 20 crystals paid and 7 keys gained. After
    /// the other steps the purse has to be as before.
    /// </summary>
    [Theory]
    [InlineData("reserved", 50, 3)]
    [InlineData("spent", 50, 3)]
    [InlineData("saved", 30, 10)]
    public void A_kill_at_any_step_keeps_payment_and_goods_together(string step, double crystals, double keys)
    {
        using (var visit = new Visit(user: user))
        {
            visit.OpenHub();
            var documents = new Witness();
            SaveFeature.SaveManager!.AddSaveable(documents);
            var payment = Ended(visit, CrystalPayment.Prepare(Game, 20, "keys"));
            // Saved while the 20 crystals are only reserved, so the document must still show all
            // 50.
            Assert.True(Ended(visit, Saves.ForceSaveAsync()).Success);
            if (step != "reserved")
            {
                Assert.True(payment.Spend(PlaceOfSpendResources.Default));
                var granted = Visit
                    .Get<Granter>()
                    .Grant(RewardCause.Feature, JsonNode.Parse("""{"type": 0, "currency": 5, "amount": 7}""")!);
                if (step == "saved")
                    Assert.True(Ended(visit, granted.Saved).Success);
            }
            // A document may show the purse before or after the whole purchase, but not 30
            // crystals with 3 keys. It is a subset because not every step gets as far as the
            // second pair.
            Assert.Subset(new HashSet<(double, double)> { (50, 3), (30, 10) }, documents.Purses);
        }

        using var next = new Visit(user: user);
        next.OpenHub();
        Assert.Equal((crystals, keys), Purse);
    }

    [Fact]
    public void A_purchase_is_in_the_document_of_its_frame_and_is_made_once()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var documents = new Witness();
        SaveFeature.SaveManager!.AddSaveable(documents);
        Ended(visit, Saves.ForceSaveAsync());
        // The offer is asked about at the moment of buying. With 3 keys it stands, with the 10 he
        // has after the first purchase it does not, so the second is turned down.
        var keys = Visit
            .Get<ShoppingManager>()
            .Offer(new() { Price = 20, Awards = [new CurrencyReward(CurrencyType.Keys, 7)] }) with
        {
            IsOffered = () => Purse.Keys < 10,
        };
        var purchases = Visit.Get<Purchases>();

        Assert.Equal([PurchaseResult.Bought, PurchaseResult.NotOffered], [purchases.Buy(keys), purchases.Buy(keys)]);
        // When handing over the goods fails, the error gets through to the caller and the price
        // must not be missing afterwards: the documents below know no third purse.
        Assert.Throws<IOException>(() => purchases.Buy(new(keys.Price, "", () => throw new IOException())));
        visit.Stage.Run(.02f);

        Assert.Equal([(50, 3), (30, 10)], documents.Purses);
    }

    [Fact]
    public void A_save_tells_of_a_failing_disk_and_waits_for_a_blocker_that_overtakes_it()
    {
        using var visit = new Visit(user: user);
        visit.OpenHub();
        SaveFeature.Flush();
        user.Block(LocalSaveStorage.BackupName);
        Assert.False(Ended(visit, Saves.ForceSaveAsync()).Success);
        user.Unblock(LocalSaveStorage.BackupName);

        var documents = new Witness();
        var provider = SaveFeature.SaveManager!;
        provider.AddSaveable(documents);
        var overtaken = Saves.ForceSaveAsync();
        // The blocker comes after the first save was asked for and holds it back without failing
        // it, while a save asked for under the blocker fails. No document may be made until the
        // blocker is gone, and then the first save succeeds.
        provider.RegisterSaveBlocker(this);
        Assert.False(Ended(visit, Saves.ForceSaveAsync()).Success);
        visit.Stage.Run(2);
        Assert.Empty(documents.Purses);
        provider.UnregisterSaveBlocker(this);
        Assert.True(Ended(visit, overtaken).Success);
    }

    [Theory]
    [InlineData("refusal", 50)]
    [InlineData("exception", 50)]
    [InlineData("cancel", 50)]
    [InlineData("success", 20)]
    public void Every_way_out_of_a_payment_frees_what_it_reserved(string way, double left)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var purchases = Visit.Get<Purchases>();
        var server = new TaskCompletionSource<bool>();
        var (first, second) = (Pay(), Pay());
        Assert.Equal(CrystalPayment.AlreadyPaying, Ended(visit, second));
        // The first payment holds 30 of the 50 crystals, so 20 are free and a price of 21 has to
        // be refused.
        Assert.False(purchases.TryBuy(new(new(CurrencyType.Hard, 21), "", () => { })));

        _ = way switch
        {
            "exception" => server.TrySetException(new IOException()),
            "cancel" => server.TrySetCanceled(TestContext.Current.CancellationToken),
            _ => server.TrySetResult(way == "success"),
        };
        // A failed or cancelled task counts as completed, too. Its result is not read here, since
        // that would throw in both cases.
        visit.Stage.Until(() => first.IsCompleted);

        Assert.Equal((left, 0), (Purse.Crystals, purchases.Missing(new(CurrencyType.Hard, left))));
        // Once the span of a double click is over, the same thing can be paid for again, with all
        // that is left.
        visit.Stage.Run(Input.DoubleClickTime);
        Assert.True(Ended(visit, CrystalPayment.Prepare(Game, left, "sticker")).IsReserved);

        // Leaving the method disposes of the payment, by an exception or a cancellation as well,
        // and that frees the reservation. A payment can be spent once, so the second call has to
        // return false.
        async Task<long> Pay()
        {
            using var payment = await CrystalPayment.Prepare(Game, 30, "sticker");
            if (payment.IsReserved && await server.Task)
                Assert.Equal([true, false], [payment.Spend(default), payment.Spend(default)]);
            return payment.Result.ErrorCodeOrDefault;
        }
    }

    /// <summary>
    /// The price is 80 and he has 50, so 30 are missing. Gaining 30 is just enough and the answer
    /// is 0; with 29 he has 79 and is refused.
    /// </summary>
    [Theory]
    [InlineData(30, 0)]
    [InlineData(29, GameErrorCodes.NotEnoughMoney)]
    public void Who_has_too_little_is_offered_more_and_then_asked_again(double gained, long answer)
    {
        using var visit = new Visit();
        visit.OpenHub();
        // any alert will do for the one that sells
        var routs = (RouterConfig)Field<Router>("config").GetValue(visit.Router)!;
        Field<RoutData>("<Asset>k__BackingField")
            .SetValue(
                routs.GetRout(RoutKeys.Alerts.extraMoneyAlert),
                routs.GetRout(RoutKeys.Alerts.maxChestsAlert)!.Asset
            );

        var payment = CrystalPayment.Prepare(Game, 80, "pass");
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        var told = visit.Router.GetRoutArgData<ExtraMoneyAlertData>(RoutArgKeys.Alerts.ExtraMoneyAlert.currencyData)!;
        Assert.Equal((CurrencyType.Hard, 30, 50), (told.Currency, told.Sum, told.InitCurrency));
        Game.AddHardCurrency(gained);
        visit.Stage.Run(1);
        // Having enough crystals does not let the payment go on. It asks again only when the alert
        // is left.
        Assert.False(payment.IsCompleted);
        visit.Router.GoBack();

        Assert.Equal(answer, Ended(visit, payment).Result.ErrorCodeOrDefault);
    }

    [Fact]
    public void A_battle_counts_for_quests_before_its_end_screen_is_left()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var quests = visit.State.QuestsState;
        Visit.Get<QuestsConfig>().AchievementsQuests = QuestsConfig
            .FromJson(
                """{"daily_quests": [{"id": "it", "available_triggers": {"tasks": [{"id": "do", "quest_type": 3, "count": [[99, 5]]}]}}]}"""
            )!
            .DailyQuests;
        // Reading an empty save after the config was exchanged makes the quests start from the
        // single one given above, which is then the first of its period.
        quests.ReadSaveData(new JsonObject());
        quests.IsOpenByLocation.Value = true;
        visit.EnterBattle();

        // The battle is decided but not ended, so the end screen has not been left when the count
        // is read.
        visit.Decide(BattleResult.Win);

        Assert.Contains(
            "\"battle_control\":1",
            quests.QuestsInfosByPeriod[QuestPeriodType.OneTime][0].CreateSave().ToJsonString()
        );
    }

    /// <summary>Iron belongs to its battle, so screens that hold the battle's wallet may spend from that.</summary>
    [Fact]
    public void No_screen_touches_the_wallet()
    {
        const BindingFlags all =
            BindingFlags.Public
            | BindingFlags.NonPublic
            | BindingFlags.Instance
            | BindingFlags.Static
            | BindingFlags.DeclaredOnly;
        string[] names = ["Buy", "AddCurrency", "TakeCurrency", "ReplaceCurrency", "SetCurrency", "TakeReward"];
        Type[] keepers =
        [
            typeof(BaseCurrencyManager),
            typeof(MetaCurrencyManager),
            typeof(ShoppingManager),
            typeof(CurrenciesState),
            typeof(RewardsManager),
        ];
        const byte callVirtual = 0x6F;
        // A virtual call is its opcode followed by the four bytes of the method's token. Tokens
        // hold only within their own module, so the keepers have to live in the assembly that is
        // searched.
        var calls = keepers
            .SelectMany(k => k.GetMethods(all))
            .Where(m => names.Contains(m.Name))
            .Select(m => (byte[])[callVirtual, .. BitConverter.GetBytes(m.MetadataToken)])
            .ToList();
        var callers = typeof(Purchases)
            .Assembly.GetTypes()
            .Where(type =>
                type.GetMethods(all)
                    .Any(m =>
                        m.GetMethodBody()?.GetILAsByteArray() is { } code
                        && calls.Exists(call => code.AsSpan().IndexOf(call) >= 0)
                    )
            )
            .ToList();

        // Purchases is known to call the wallet. Should the search stop finding anything, this
        // fails, where the check below would pass on an empty list.
        Assert.Contains(typeof(Purchases), callers);
        Assert.DoesNotContain(
            callers,
            type => type.Namespace?.StartsWith("Vendral.Game.UI") == true && !HoldsIron(type)
        );

        // Compares the type of a field as text, so a generic type around the battle's wallet
        // counts as well. A nested type may spend if one of the types around it holds that wallet;
        // beyond the outermost the answer is no.
        static bool HoldsIron(Type? type) =>
            type != null
            && (
                type.GetFields(all).Any(f => $"{f.FieldType}".Contains(nameof(BattleCurrencyManager)))
                || HoldsIron(type.DeclaringType)
            );
    }

    static FieldInfo Field<T>(string name) => typeof(T).GetField(name, BindingFlags.Instance | BindingFlags.NonPublic)!;

    static double Has(CurrencyType type) => Visit.Get<MetaCurrencyManager>().GetCurrency(type);

    /// <summary>
    /// Each check waits up to 10 milliseconds of real time before the frames go on. A task that
    /// failed throws an AggregateException when its result is read.
    /// </summary>
    static T Ended<T>(Visit visit, Task<T> work)
    {
        // the disk takes real time, however fast the frames go
        visit.Stage.Until(() => SpinWait.SpinUntil(() => work.IsCompleted, 10));
        return work.Result;
    }

    /// <summary>Notes what the player has whenever a document is made.</summary>
    sealed class Witness : ISaveable
    {
        /// <summary>
        /// A set, so several documents with the same purse count as one.
        /// </summary>
        public HashSet<(double, double)> Purses { get; } = [];

        public SaveData ToSaveData()
        {
            Purses.Add(Purse);
            return new("witness", new JsonObject());
        }
    }
}
