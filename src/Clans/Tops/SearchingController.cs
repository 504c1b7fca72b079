/*
 * Runs the search panel and turns its widgets into a ClanSearch. The first press of the button, or
 * focus in the name field, opens the panel through EnableSearch; a further press or Enter raises
 * OnSearchParamsChanged if CanSearch agrees. CloseSearch empties the name, hides the panel and
 * raises OnSearchingFinished. Every change of a widget passes through CheckSearchButtonActivity,
 * which keeps the button in step.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Tops;

/// <summary>The search for a clan. It opens with its field or button, and searches only at the button or Enter.</summary>
[SharesNames]
public sealed class SearchingController : Component
{
    readonly Field clanNameInputField = null!;
    readonly Button searchButton = null!;
    readonly Button closeSearchButton = null!;
    readonly Node searchContainer = null!;

    /// <summary>Switched on, these two restrict nothing.</summary>
    readonly Toggle publicClanToggle = null!;
    readonly Toggle canJoinToggle = null!;
    readonly SearchCountrySelector countrySelector = null!;

    /// <summary>With which the search opened.</summary>
    string proposedCountry = "";

    public event Block? OnSearchingStarted;
    public event Block? OnSearchingFinished;
    public event Block<ClanSearch>? OnSearchParamsChanged;

    public bool IsSearchEnabled => searchContainer.Active;

    static CountriesContainer Countries => ProfileConfiguration.Current.Countries;

    /// <summary>
    /// Built anew at each read. The toggles are turned round: both checked gives PublicOnly and
    /// CanJoin false, and with the flag for any country only the name is left to narrow the search.
    /// IsCountryProposed lets the clan list drop the country when it finds nothing.
    /// </summary>
    ClanSearch Filter =>
        new(
            clanNameInputField.Text.Trim(),
            Countries.IsAnyCountryFlag(countrySelector.Selected) ? null : countrySelector.Selected,
            PublicOnly: !publicClanToggle.Checked,
            CanJoin: !canJoinToggle.Checked,
            IsCountryProposed: countrySelector.Selected == proposedCountry
        );

    /// <summary>Without any restriction there must be a name to look for.</summary>
    bool CanSearch =>
        Filter is not { Country: null, PublicOnly: false, CanJoin: false }
        || ValidateHelper.GetClanNameValidationError(Filter.Search) == null;

    public void CloseSearch()
    {
        // A second close does nothing, so OnSearchingFinished comes once for each opening.
        if (!IsSearchEnabled)
            return;
        (searchContainer.Active, clanNameInputField.Text, Input.Focus) = (false, "", null);
        CheckSearchButtonActivity();
        OnSearchingFinished.SafeInvoke();
    }

    protected override void Created()
    {
        clanNameInputField.Limit = ValidateHelper.ClanNameMaxLength;
        clanNameInputField.Changed += _ => CheckSearchButtonActivity();
        clanNameInputField.Submitted += _ => OnOpenSearchClick();
        publicClanToggle.Changed += _ => CheckSearchButtonActivity();
        canJoinToggle.Changed += _ => CheckSearchButtonActivity();
        countrySelector.OnCountryChange += _ => CheckSearchButtonActivity();
        searchButton.Clicked += OnOpenSearchClick;
        closeSearchButton.Clicked += CloseSearch;
    }

    protected override void Update()
    {
        // Focus is looked at every frame, so CloseSearch has to take it away, or the panel would
        // open again at once.
        if (!IsSearchEnabled && clanNameInputField.HasFocus)
            EnableSearch();
    }

    void OnOpenSearchClick()
    {
        // The press that opens the panel does not search. Enter also arrives here, past the
        // disabled button, so CanSearch is checked again.
        if (!IsSearchEnabled)
            EnableSearch();
        else if (CanSearch)
            OnSearchParamsChanged.SafeInvoke(Filter);
    }

    void EnableSearch()
    {
        // Each opening starts with both restrictions off, whatever was chosen last time.
        searchContainer.Active = publicClanToggle.Checked = canJoinToggle.Checked = true;
        Input.Focus = clanNameInputField.Node;
        OnSearchingStarted.SafeInvoke();
        // Filled only while the selector has no selection. Missing countries are left out and
        // equal ones merged, so a player whose clan is from his own country gets one entry.
        if (countrySelector.Selected == "")
            countrySelector.Inject(
                Countries,
                [
                    .. new[] { PlayerTopListController.Country, ClanTopListController.Country }
                        .OfType<string>()
                        .Distinct(),
                ]
            );
        // the strip of flags needs its width
        Layout.Now();
        countrySelector.Select(PlayerTopListController.Country);
        // Read back from the selector, so that Filter compares with what it really holds.
        proposedCountry = countrySelector.Selected;
    }

    /// <summary>
    /// While the panel is closed the button must stay usable, since it is what opens it.
    /// </summary>
    void CheckSearchButtonActivity() => searchButton.Interactable = !IsSearchEnabled || CanSearch;
}
