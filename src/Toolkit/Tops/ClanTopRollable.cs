/*
 * Switches a top list's header between its full form and a folded one, on the events of the
 * SearchingController given to Inject. Started wires the tab switch, offers the clans tab and then
 * runs the end-of-search path, so the header begins unfolded. SwitchTop is where that path, a
 * change of tab and fresh country entries meet: it decides whether the country top shows and has
 * the height measured again.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Tops;
using Vendral.Clans.Wire;

namespace Vendral.Toolkit.Tops;

/// <summary>A header of the tops for narrow screens, which folds while the player searches.</summary>
public sealed class ClanTopRollable : RollableItem
{
    readonly TopSwitchController topSwitch = null!;
    readonly BestCountries countryTopContainer = null!;
    readonly Node topTabsContainer = null!;
    readonly Node createClanContainer = null!;

    /// <summary>In place of the others while it is folded.</summary>
    readonly Node rollupContainer = null!;

    public void Inject(SearchingController searching)
    {
        searching.OnSearchingStarted += OnSearchingStarted;
        searching.OnSearchingFinished += OnSearchingFinished;
    }

    public void UpdateCountriesTop(List<CountryTopEntry> entries)
    {
        countryTopContainer.UpdateCountriesTop(entries);
        // While folded, the entries are only handed over, because SwitchTop would unfold the
        // header in mid-search; OnSearchingFinished calls it later and reads HasCountryTop afresh.
        if (!rollupContainer.Active)
            SwitchTop(topSwitch.Value);
    }

    public void OnSearchingStarted()
    {
        topTabsContainer.Active = countryTopContainer.Node.Active = createClanContainer.Active = false;
        rollupContainer.Active = true;
        SetRollup(true);
    }

    public void OnSearchingFinished()
    {
        (topTabsContainer.Active, rollupContainer.Active) = (true, false);
        createClanContainer.Active = !ClanCore.Current.State.IsUserInClan;
        SwitchTop(topSwitch.Value);
    }

    protected override void Started()
    {
        topSwitch.Changed += SwitchTop;
        topSwitch.Offer(TopTargetType.Clans);
        OnSearchingFinished();
    }

    void SwitchTop(TopType topType)
    {
        countryTopContainer.Node.Active = topType == TopType.World && countryTopContainer.HasCountryTop;
        // it unfolds to the height that its content has now
        Layout.Now();
        SetRollup(false, force: true);
    }
}
