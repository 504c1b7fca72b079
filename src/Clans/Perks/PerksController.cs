/*
 * Shows the clan's perks, points and spheres, and lets moderators raise perks or reset them.
 * PerksStorage holds the state; the tab follows its OnUpdated and redraws on each change. A click
 * on a row opens PerksScreenController for that perk, which sends the raise to the storage, while
 * the reset goes through an alert whose callback starts it. Show has to come before any redraw or
 * reset, as it sets the storage that both need.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Perks;

/// <summary>The tab of the own clan's page on which its moderators raise its perks.</summary>
public sealed class PerksController : ClanInfoTab
{
    const string PerksCountPlural = "CLANS_PERKS_RESET_PLURAL";

    readonly PerksScreenController screenController = null!;
    readonly Node currentPerksRoot = null!;
    readonly Node perkTemplate = null!;
    readonly Button resetButton = null!;
    readonly SpritePackView[] sphereIcons = [];
    readonly SpritePackView[] pointIcons = [];
    readonly Label pointText = null!;
    readonly Label sphereText = null!;
    readonly Panel sphereBar = null!;
    readonly Button faqButton = null!;
    readonly SimpleContentRolldown faqTextRolldown = null!;
    /// <summary>
    /// Rows by perk id. Each is copied from the template at first need and then filled again, so
    /// its click handler is added just once.
    /// </summary>
    readonly Dictionary<long, PerkView> views = [];
    PerksStorage? storage;

    public override InfoType Type => InfoType.Upgrades;
    public override string TitleKey => "CLANS_TAB_UPGRADES";

    static State State => ClanCore.Current.State;

    /// <summary>
    /// Also false when the perks are switched off. Load and Show call Needed on the storage, so
    /// they count on this having been true.
    /// </summary>
    public override bool IsOffered(Clan clan) =>
        State.PerksStorage != null && State.Role.IsClanMember() && State.IsUserClan(clan);

    /// <summary>
    /// IsOffered is asked first because it rules out a null storage. The result is a flag, not a
    /// count: three perks that can be raised still give 1.
    /// </summary>
    public override int CountWaiting(Clan clan) =>
        IsOffered(clan) && State.PerksStorage.Needed().CanSpendAnyPerk() ? 1 : 0;

    public override async Task<AsyncResult> Load(Clan clan)
    {
        // A failed load is not reported here: the storage keeps its old counters and the tab shows
        // those.
        await State.PerksStorage.Needed().LoadPerksAndSpheres();
        return default;
    }

    public override void Show(Clan clan)
    {
        Follow(State.PerksStorage.Needed());
        UpdateViews();
    }

    protected override void Created()
    {
        var pictures = ClanCore.Current.Configuration.PerksConfig;
        foreach (var icon in sphereIcons)
            icon.SetSpritePack(pictures.SpherePack);
        foreach (var icon in pointIcons)
            icon.SetSpritePack(pictures.PointPack);
        faqButton.Clicked += () => faqTextRolldown.ToggleRoll();
        resetButton.Clicked += AskToReset;
    }

    /// <summary>
    /// The storage belongs to the clan's modules, so without this it would go on calling a
    /// destroyed tab.
    /// </summary>
    protected override void Destroyed() => storage?.OnUpdated -= OnPerksUpdated;

    void Follow(PerksStorage perks)
    {
        // Show may run many times; only the first one subscribes, so that one update gives one
        // refresh.
        if (storage != null)
            return;
        storage = perks;
        storage.OnUpdated += OnPerksUpdated;
    }

    /// <summary>The mark on the tab may change, too.</summary>
    void OnPerksUpdated() => Refresh();

    void UpdateViews()
    {
        var perks = storage.Needed();
        foreach (var perk in perks.PerkCache.Perks)
            ViewOf(perk).SetData(perks.LevelOf(perk.Id), perk);
        pointText.Text = $"{perks.Perks}";
        sphereText.Text = $"{perks.Spheres}/{perks.MaxSpheres}";
        // 30 of 120 spheres fill a quarter. The cast comes before the division, as whole numbers
        // would give 0; a maximum of 0 gives an empty bar and 150 of 120 a full one.
        sphereBar.Share = perks.MaxSpheres > 0 ? Math.Clamp((float)perks.Spheres / perks.MaxSpheres, 0, 1) : 0;
        resetButton.Node.Active = State.Role.IsModerator() && perks.GetResetPointsCount() > 0;
        // Keeps an open panel in step with the list; before any perk was chosen it does nothing.
        screenController.UpdateViews();
    }

    PerkView ViewOf(PerkData perk)
    {
        if (views.TryGetValue(perk.Id, out var known))
            return known;
        var row = perkTemplate.Copy(currentPerksRoot);
        row.Name = $"perk{perk.Id}";
        row.Need<Button>().Clicked += () => screenController.Show(perk);
        return views[perk.Id] = row.Need<PerkView>();
    }

    void AskToReset()
    {
        var perks = storage.Needed();
        // Names only perks above level 0. The alert shows this list, its length and the price as
        // they are now; nothing is reset until its callback runs.
        var raised = perks.PerkCache.Perks.Where(perk => perks.LevelOf(perk.Id).Level > 0).Select(Name).ToArray();
        VNGC.Features.Alerts()
            .AddAlert(
                new PerksResetAlert(
                    perks.GetResetPointsCount(),
                    string.Join('\n', [VNGC.Localization.Get(PerksCountPlural, raised.Length), .. raised]),
                    AmountUtils.ToPrettyString(perks.PerksResetPrice),
                    () => perks.ResetPerks().Forget()
                )
            );

        string Name(PerkData perk)
        {
            var level = VNGC.Localization.Get("CLANS_PERKS_LEVEL_SHORT", [$"{perks.LevelOf(perk.Id).Level}"]);
            return $"{perk.DescriptionProvider.Description} {level}";
        }
    }
}

/// <summary>Tells of one perk, and raises it.</summary>
public sealed class PerksScreenController : BottomPanelController
{
    readonly PerkView perkView = null!;
    readonly Label nextBonusText = null!;
    readonly Label priceText = null!;
    readonly Node nextLevel = null!;
    readonly Node topLevel = null!;
    readonly Button raiseButton = null!;

    /// <summary>In place of the button, for those who may not raise anything.</summary>
    readonly Node memberHint = null!;
    /// <summary>
    /// Null until the first Show. The click handler reads it at the click, so one handler serves
    /// whichever perk is shown.
    /// </summary>
    PerkData? perkData;

    /// <summary>The clan's points are not known again before the server has told them.</summary>
    bool isRaising;

    static PerksStorage Storage => ClanCore.Current.State.PerksStorage.Needed();

    public void Show(PerkData perk)
    {
        perkData = perk;
        UpdateViews();
        OpenPanel();
    }

    public void UpdateViews()
    {
        if (perkData is not { } perk)
            return;
        var current = Storage.LevelOf(perk.Id);
        var next = current.Level + 1;
        perkView.SetData(current, perk);
        // With a top level of 3, a perk at level 2 has next = 3 and shows nextLevel; at level 3,
        // next = 4 shows topLevel instead. Bonus and price are asked for next in both cases, so
        // LevelDataProvider has to answer for one level above the top.
        nextLevel.Active = next <= Storage.MaxPerkLevel;
        topLevel.Active = !nextLevel.Active;
        nextBonusText.Text = perk.LevelDataProvider.GetLevelBonus(next);
        priceText.Text = $"{perk.LevelDataProvider.GetLevelUpPrice(next)}";
        raiseButton.Node.Active = ClanCore.Current.State.Role.IsModerator();
        memberHint.Active = !raiseButton.Node.Active;
        // CanSpendPerk checks role, top level and points. isRaising is added because the points
        // are out of date until the raise is over; it locks the panel for every perk, also if
        // another is opened meanwhile.
        raiseButton.Interactable = !isRaising && Storage.CanSpendPerk(perk);
    }

    protected override void Created()
    {
        base.Created();
        raiseButton.Node.Add<Spends>();
        raiseButton.Clicked += () => Raise(perkData.Needed()).Forget();
    }

    async Task Raise(PerkData perk)
    {
        if (LastPurchase.Current.IsDoubleClick(this))
            return;
        (isRaising, raiseButton.Interactable) = (true, false);
        var result = await Storage.LevelUpPerk(perk.Id);
        isRaising = false;
        // Only a success is noted for the double-click check above, so a failed raise can be tried
        // again at once.
        if (result.Success)
            LastPurchase.Current.Note(this);
        else
            ClanTexts.Warn("CLANS_PERKS_RAISE_ERROR", result);
        // The panel may be gone after the wait; if not, this redraw unlocks the button where
        // another level can be paid for.
        if (!Gone)
            UpdateViews();
    }
}
