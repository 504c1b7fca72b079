/*
 * Offers the energy purchases of the current versus event as a row of items, one for each purchase
 * allowed. A click travels from the item through EnergyRestoreRequest to ProcessEnergyPurchase,
 * which lets Buy refresh the event and then pay. The items read their state from the shared
 * VersusEvent, where NextEnergyPurchase decides which one can be bought. The alert listens to that
 * event from UpdateView until it is destroyed.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>Sells a full bar of energy, some times in one event and each time for more.</summary>
public sealed class VersusEventEnergyPurchaseAlertController : SlidingAlertController<VersusEventEnergyPurchaseAlert>
{
    readonly Label descriptionLabel = null!;
    readonly Node energyItemsRoot = null!;
    readonly Node energyItemTemplate = null!;
    readonly List<VersusEventEnergyPurchaseItem> energyItems = [];
    VersusEvent versus = null!;
    /// <summary>
    /// One flag for all items, so only one purchase runs at a time.
    /// </summary>
    bool buttonsBlock;

    protected override void UpdateView(VersusEventEnergyPurchaseAlert alert)
    {
        versus = VersusEvent.Current.Needed();
        versus.OnEventStateChanged += OnEventStateChanged;
        descriptionLabel.Text = VNGC.Localization.Get(
            "VNGC_CLAN_VERSUS_RESTORE_ENERGY_DESCRIPTION",
            [VNGC.Localization.Get("VNGC_CLAN_VERSUS_COUNT_PLURAL", versus.EnergyRestoreCount)]
        );
        for (var i = 0; i < versus.EnergyRestoreCount; i++)
        {
            var item = energyItemTemplate.Copy(energyItemsRoot).Need<VersusEventEnergyPurchaseItem>();
            energyItems.Add(item);
            item.SetData(versus, i);
            item.EnergyRestoreRequest += index => ProcessEnergyPurchase(index).Forget();
        }
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        // The event is not owned by the alert, and without this it would go on calling a destroyed
        // one.
        versus.OnEventStateChanged -= OnEventStateChanged;
    }

    /// <summary>It may also have come by itself.</summary>
    void OnEventStateChanged(ClanEvent changed)
    {
        // A successful purchase does not close the alert by itself; this does, once a state change
        // finds energy.
        if (versus.HasEnergy)
            Hide();
    }

    async Task ProcessEnergyPurchase(int index)
    {
        if (buttonsBlock)
            return;
        buttonsBlock = true;
        energyItems[index].ShowLoader();
        var result = await Buy(index);
        // The alert may have closed during the wait, and its items must not be touched then.
        if (Gone)
            return;
        buttonsBlock = false;
        energyItems[index].HideLoader();
        if (result.Success)
            return;
        DebugUtils.LogMsg(this, $"Fail Buy Energy {result.ErrorCode} {result.ErrorMessage}");
        // The refresh in Buy may have moved the next purchase even though nothing was bought, so
        // all items are drawn again.
        energyItems.ForEach(item => item.UpdateView());
    }

    async Task<AsyncResult> Buy(int index)
    {
        // What is shown may be out of date, so the purchases left and the next index are read only
        // after a fresh answer. If that fails, nothing is bought.
        var fresh = await versus.GetMainInfo();
        if (!fresh.Success)
            return fresh.Outcome;
        if (versus.State.EnergyState.BuysLeft == 0)
            Hide();
        // BuyFullEnergy takes no index, so a click on item 0 when item 1 is already next must fail
        // here, or the player would buy something other than what he clicked.
        return index == versus.NextEnergyPurchase
            ? await versus.BuyFullEnergy()
            : AsyncResult.Failure(-1, "Another purchase is next.");
    }
}

/// <summary>One of the purchases of an event. They open one after another.</summary>
public sealed class VersusEventEnergyPurchaseItem : Component
{
    readonly Label energyCountText = null!;
    readonly Button button = null!;
    readonly SpritePackView priceIcon = null!;
    readonly Label priceText = null!;
    readonly Node priceContainer = null!;
    readonly Node loader = null!;
    readonly Node purchasedContainer = null!;

    /// <summary>Lies over one whose turn has not come.</summary>
    readonly Node blurImage = null!;
    VersusEvent versus = null!;
    /// <summary>
    /// Counts from 0, like NextEnergyPurchase; only the node's name counts from 1.
    /// </summary>
    int index;

    public event Block<int>? EnergyRestoreRequest;

    public bool Purchased => versus.NextEnergyPurchase > index;

    public void SetData(VersusEvent versusEvent, int number)
    {
        (versus, index) = (versusEvent, number);
        Node.Name = $"energyItem_{number + 1}";
        priceIcon.SetSpritePack(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack);
        priceText.Text = ClanCore.Current.Game.AmountToPrettyString(versus.GetEnergyResetPriceById(index));
        UpdateView();
    }

    public void UpdateView()
    {
        var max = versus.State.EnergyState.MaxEnergy;
        // Shows the bar as it will be after buying, so a maximum of 10 reads "10/10" whatever is
        // left now.
        energyCountText.Text = $"{max}/{max}";
        (purchasedContainer.Active, button.Node.Active) = (Purchased, !Purchased);
        // With NextEnergyPurchase at 1, item 0 is purchased, item 1 can be clicked and item 2 lies
        // under the blur.
        blurImage.Active = !Purchased && index != versus.NextEnergyPurchase;
        button.Interactable = index == versus.NextEnergyPurchase;
    }

    public void ShowLoader() => (priceContainer.Active, loader.Active) = (false, true);

    /// <summary>
    /// Needed after success and failure alike, since ShowLoader hides the price.
    /// </summary>
    public void HideLoader() => (priceContainer.Active, loader.Active) = (true, false);

    /// <summary>
    /// The index is read at the click, so it is the one that SetData gave, even if that ran after
    /// this.
    /// </summary>
    protected override void Created() => button.Clicked += () => EnergyRestoreRequest.SafeInvoke(index);
}
