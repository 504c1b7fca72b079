/*
 * Lists the gifts that wait in the Warehouse and, on one press, hands them all to the game and
 * plays out which were accepted. Load fetches and ShowGifts builds the rows and one counter for
 * each resource. TakeResources does the real handover first; ShowRows and Fly afterwards change
 * only the view. They share the adapter, whose bound rows are hidden and moved, and the collected
 * counters, whose OnTheWay holds back amounts until their pictures land. At the end the page
 * either lists the gifts that are left or asks to be closed.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Donations;

/// <summary>Who gave the player what. One button takes it all, and it flies to what he has already.</summary>
public sealed class ResourceTakeFragment : ClanFragment
{
    const float FlightPause = .14f;

    /// <summary>However many there are.</summary>
    const float LongestShow = 4;
    const float ScrollSpeed = 320;
    const float LongestWayUp = .6f;
    const float LastLook = 1.4f;

    readonly VerticalInfiniteController infiniteController = null!;
    readonly Node collection = null!;
    readonly Node collectedTemplate = null!;

    /// <summary>What flies.</summary>
    readonly ResourceView flyingView = null!;
    readonly Button takeActiveButton = null!;
    readonly Node takeInactiveButton = null!;
    readonly Node emptyNote = null!;
    /// <summary>
    /// One counter for each resource among the gifts. ShowGifts fills it, TakeResources raises
    /// OnTheWay, and each landed flight lowers it again.
    /// </summary>
    readonly Dictionary<GameResource, Collected> collected = [];
    ResourceTakeInfiniteAdapter? adapter;

    public override ClanFragmentKind Kind => ClanFragmentKind.ResourceTake;

    static Warehouse Warehouse => Core.State.Warehouse.Needed();

    protected override void Started()
    {
        base.Started();
        takeActiveButton.Clicked += () => TakeResources().Forget();
        // Both stay hidden until ShowGifts has set the adapter and the counters, which
        // TakeResources relies on.
        takeActiveButton.Node.Active = takeInactiveButton.Active = false;
        Load().Forget();
    }

    /// <summary>What has come before is shown also where the server cannot be reached now.</summary>
    async Task Load()
    {
        ShowLoader(VNGC.Localization.Get("CLANS_RESOURCES_TAKE_TITLE"));
        if (await Warehouse.ValidateWithServer() is { Success: false } failure)
            Report("OnValidateFailed")(failure);
        // Comes after the validation, so that the givers of gifts that have just been taken in are
        // loaded too.
        await Core.ProfileCache.LoadPlayersAsync(Warehouse.State.IncomingDonations.Select(gift => gift.PlayerId));
        // The page may have been left during the waits above, and then nothing of it is touched
        // any more.
        if (FragmentsController == null)
            return;
        HideLoader();
        ShowGifts();
    }

    void ShowGifts()
    {
        infiniteController.Adapter = adapter = new(Warehouse, areRefused: false);
        // The Warehouse finds resources in one cached list, so two gifts of the same resource
        // yield the same object; Distinct and the keys of collected build on that. Gifts with an
        // unknown resource give null and are dropped by OfType, so they get no counter.
        var resources = Warehouse.State.IncomingDonations.Select(ResourceOf).OfType<GameResource>().Distinct();
        collected.Clear();
        collection.Fill(
            resources,
            collectedTemplate,
            (node, resource) => (collected[resource] = new(node.Need<ResourceView>(), resource)).Show()
        );
        emptyNote.Active = !Warehouse.State.HasIncomingDonations;
        takeActiveButton.Node.Active = Warehouse.State.HasIncomingDonations;
    }

    static GameResource? ResourceOf(IncomingDonation gift) =>
        Warehouse.GetResourceWithTypeById(gift.ResourceType, gift.ResourceId);

    /// <summary>All are the player's at once; the rows then show one after another how they come.</summary>
    async Task TakeResources()
    {
        (takeActiveButton.Node.Active, takeInactiveButton.Active) = (false, true);
        // A copy, because IncomingDonations is the live list from which the handover removes what
        // the game accepts.
        var gifts = Warehouse.State.IncomingDonations.ToList();
        Warehouse.SendAllIncomingDonationsToGame();
        // What the warehouse still holds was refused, so only accepted gifts remain in the copy.
        gifts.RemoveAll(Warehouse.State.IncomingDonations.Contains);
        // The game has these amounts already, so they are held back from the counters until they
        // land. With gifts of 5 and 10 of one resource OnTheWay becomes 15, and 10 once the first
        // has landed.
        foreach (var gift in gifts)
            if (ResourceOf(gift) is { } resource && collected.TryGetValue(resource, out var target))
                target.OnTheWay += gift.Value;
        foreach (var target in collected.Values)
            target.Show();
        var (scroll, content) = (infiniteController.Scroll, infiniteController.Scroll.Content);
        scroll.Stop();
        scroll.On = false;
        // Back to the top, where ShowRows begins. An offset of 160 takes .5 seconds; from 192 on
        // LongestWayUp holds and the list moves faster.
        await content.MoveY(0, Math.Min(LongestWayUp, Math.Abs(content.Place.Y) / ScrollSpeed)).On(Loop.Real);
        await ShowRows(gifts);
        await Wait.Seconds(LastLook, Loop.Real);
        if (Gone)
            return;
        // The inactive button stays, so there is no second try on this page. The new adapter takes
        // a fresh snapshot and marks each gift as locked.
        if (Warehouse.State.HasIncomingDonations)
            (infiniteController.Adapter, scroll.On) = (
                new ResourceTakeInfiniteAdapter(Warehouse, areRefused: true),
                true
            );
        else
            CloseRequest();
    }

    /// <summary>Each gift that flies lets those below it move up. What the game has refused stays, on top of one another.</summary>
    async Task ShowRows(List<IncomingDonation> taken)
    {
        var rows = adapter.Needed();
        // Up to 28 gifts keep the full .14 seconds; 40 get 4 / 40 = .1, so that a long list does
        // not take longer to play. Max guards against division by zero when nothing was accepted.
        var pause = Math.Min(FlightPause, LongestShow / Math.Max(1, taken.Count));
        List<Task> flights = [];
        var risen = 0f;
        for (var index = 0; !Gone && rows.RowAt(index) is { } row; index++)
        {
            // Only some rows exist at a time, so the next is made when it is needed. It has missed
            // all rises so far and gets their sum at once.
            if (rows.RowAt(index + 1) == null && infiniteController.ForceAddNext())
                rows.RowAt(index + 1).Needed().Place += new Vector2(0, risen);
            // The line before the new gifts has no ResourceTakeItem, and a row whose countdown has
            // ended is inactive. Both go without a flight, and the rows below close the gap.
            if (row.Active && row.Get<ResourceTakeItem>() is { } gift)
            {
                gift.SetTaken(taken.Contains(gift.Donation));
                // A refused gift keeps its place: nothing below it rises on its account, and there
                // is no pause.
                if (!taken.Contains(gift.Donation))
                    continue;
                flights.Add(Fly(gift));
            }
            else
                row.Active = false;
            if (rows.RowAt(index + 1) is not { } next)
                break;
            var height = TopOf(row) - TopOf(next);
            risen += height;
            foreach (var lower in rows.RowsFrom(index + 1))
                Raise(lower, height, pause);
            await Wait.Seconds(pause, Loop.Real);
        }
        // The pauses do not wait for the flights, so the last look begins only when all of them
        // are over.
        await Task.WhenAll(flights);

        // The upper edge, whatever the pivot: at Y -100, height 80 and pivot .5 it is -60. From
        // edge to edge the gap between two rows counts too.
        static float TopOf(Node row) => row.Place.Y + (1 - row.Pivot.Y) * row.Size.Y;
    }

    static void Raise(Node row, float by, float seconds)
    {
        // A rise that still runs is brought to its end first; otherwise the new goal would be
        // reckoned from halfway, and the row would stop too low.
        Tween.Stop(row, complete: true);
        row.MoveY(row.Place.Y + by, seconds).On(Loop.Real);
    }

    async Task Fly(ResourceTakeItem row)
    {
        row.Leave();
        // one that came after the page had opened has no place there
        if (ResourceOf(row.Donation) is not { } resource || !collected.TryGetValue(resource, out var target))
            return;
        await flyingView.Fly(resource, row.Picture, target.View, container);
        target.OnTheWay -= row.Donation.Value;
        if (!Gone)
            target.Show();
    }

    /// <summary>What the player has of a resource, as far as he has seen it come.</summary>
    sealed class Collected(ResourceView view, GameResource resource)
    {
        public ResourceView View => view;
        public double OnTheWay { get; set; }

        public void Show() => view.Show(resource, OnTheWay);
    }

    /// <summary>The gifts as they were when the page opened, with a line before those that are new.</summary>
    sealed class ResourceTakeInfiniteAdapter : InfiniteAdapter
    {
        const int NewMessageType = 1;

        readonly Warehouse warehouse;
        readonly bool areRefused;
        readonly List<IncomingDonation> donations;

        /// <summary>0 where all are alike.</summary>
        readonly int newMessageIndex;
        readonly SortedDictionary<int, Node> rows = [];

        /// <param name="areRefused">The player has tried to take them, and looks through what the game left there.</param>
        public ResourceTakeInfiniteAdapter(Warehouse warehouse, bool areRefused)
        {
            (this.warehouse, this.areRefused) = (warehouse, areRefused);
            // A sorted copy, so that rows keep their indices while the warehouse empties during
            // the show.
            donations = [.. warehouse.State.IncomingDonations.OrderBy(gift => gift.GrabTime)];
            var newest = TimeModule.ActualTime - warehouse.Config.IncomeDonationOldTime;
            // The first gift that is still news. FindIndex gives -1 when none is, and 0 when all
            // are; both end as 0, which means no line.
            newMessageIndex = Math.Max(0, donations.FindIndex(gift => gift.GrabTime >= newest));
        }

        /// <summary>Null for one that does not exist now.</summary>
        public Node? RowAt(int index) => rows.GetValueOrDefault(index);

        /// <summary>
        /// Reads the live map as it is walked, so no row may be bound or unbound meanwhile.
        /// </summary>
        public IEnumerable<Node> RowsFrom(int index) => rows.Where(row => row.Key >= index).Select(row => row.Value);

        public override int GetTypeByIndex(int index) =>
            newMessageIndex > 0 && index == newMessageIndex ? NewMessageType : 0;

        public override bool IsValidIndex(int index) =>
            index >= 0 && index < donations.Count + (newMessageIndex > 0 ? 1 : 0);

        public override void BindItem(Node item, int index, int type)
        {
            // The line is noted as well, since ShowRows must find every index without a hole.
            rows[index] = item;
            if (type == NewMessageType)
                return;
            // Behind the line, rows are one ahead of the gifts. With five gifts, three of them
            // old, the line is row 3, and row 4 shows gift 3.
            var gift = donations[newMessageIndex > 0 && index > newMessageIndex ? index - 1 : index];
            var row = item.Need<ResourceTakeItem>();
            row.SetData(gift, ResourceOf(gift), warehouse.Config);
            if (areRefused)
                row.SetTaken(false);
        }

        public override void UnbindItem(Node item, int index, int type) => rows.Remove(index);
    }
}

/// <summary>One gift and its giver.</summary>
public sealed class ResourceTakeItem : Component
{
    const float LeaveTime = .2f;

    /// <summary>Nobody counts the days of a gift that waits for years.</summary>
    const long LongestCount = 100 * DateUtils.SecondsInDay;

    readonly PersonBlock person = null!;
    readonly Label amountText = null!;
    readonly ResourceView resourceView = null!;
    readonly Countdown countdown = null!;

    /// <summary>Lies over what the game did not accept.</summary>
    readonly Node lockedMark = null!;
    bool isCounted;

    public IncomingDonation Donation { get; private set; } = null!;
    public Node Picture => resourceView.Node;

    public void SetData(IncomingDonation donation, GameResource? resource, WarehouseConfig config)
    {
        Donation = donation;
        person.Show(donation.PlayerId);
        amountText.Text = $"+{ClanCore.Current.Game.AmountToPrettyString(donation.Value)}";
        resourceView.Node.Active = resource != null;
        if (resource != null)
            resourceView.Show(resource);
        // Rows may be bound again, so an old mark is cleared; SetTaken(false) therefore has to
        // come after SetData.
        lockedMark.Active = false;
        countdown.Node.Active = isCounted = config.IncomeDonationForgetTime <= LongestCount;
        // Seconds left, worked out anew from the clock: a gift grabbed at 1000 that is kept for
        // 600 has 400 left at 1200.
        countdown.Run(() => donation.GrabTime + config.IncomeDonationForgetTime - TimeModule.ActualTime);
    }

    public void SetTaken(bool isTaken)
    {
        countdown.Node.Active = !isTaken && isCounted;
        lockedMark.Active = !isTaken;
    }

    /// <summary>
    /// A gift whose time runs out while the page is open vanishes from view; ShowRows later closes
    /// its gap.
    /// </summary>
    protected override void Created() => countdown.Ended += () => Node.Active = false;

    /// <summary>Its gift sets out, and it is not needed any more.</summary>
    public void Leave()
    {
        resourceView.Node.Active = false;
        Node.Need<Fade>().FadeTo(0, LeaveTime).On(Loop.Real);
    }
}
