/*
 * Shows countries as a strip of flags and keeps the code of the chosen one. Fill has to run before
 * Select, since it makes the list and the adapter that choosing needs. The adapter ties each flag
 * to its index in that list; a click on a flag moves the paginator, whose page event leads to
 * Choose, and Select ends there too. Choose then updates the code, the text and the opacities
 * before it tells the listeners.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Lets the player choose a country from a strip of flags.</summary>
public abstract class BaseCountrySelector : Component
{
    readonly HorizontalInfiniteController infiniteController = null!;
    readonly ScrollPaginator paginator = null!;
    readonly Label countryText = null!;

    /// <summary>For searches, which may mean all countries.</summary>
    readonly bool needAnyCountry;

    /// <summary>Of the flags before the chosen one.</summary>
    readonly float precedingItemOpacity = .5f;

    /// <summary>
    /// The paginator, the strip and the opacities all count by places in this array.
    /// </summary>
    string[] countries = [];
    CountryListAdapter? adapter;

    public event Block<string>? OnCountryChange;

    /// <summary>The code of the chosen country.</summary>
    public string Selected { get; private set; } = "";

    protected void Fill(CountriesContainer container, string[] importantCountries)
    {
        // With "de" and "fr" as important this gives "any" (only if needed), "unk", "de", "fr",
        // then the rest.
        countries = container.GetCountriesSorted(needAnyCountry, importantCountries);
        paginator.Pages = (0, countries.Length - 1);
        infiniteController.Adapter = adapter = new(this, container);
    }

    /// <summary>A country without a flag chooses the default one.</summary>
    public void Select(string? locale)
    {
        // "tw" finds the flag "cn", so Selected becomes "cn"; null finds nothing and ends at
        // "unk".
        var index = Array.IndexOf(countries, CountriesContainer.FlagOf(locale));
        if (index < 0)
            index = Array.IndexOf(countries, CountriesContainer.DefaultCountry);
        // Moves count from this offset, so the chosen flag is at 0 below.
        paginator.IndexOffset = index;
        infiniteController.ToIndex(index);
        paginator.MoveToIndex(0, force: true);
        Choose(index);
    }

    protected override void Created() => paginator.OnPageSelected += Choose;

    void Choose(int index)
    {
        Selected = countries[index];
        countryText.Localize(Selected);
        adapter.Needed().SetItemsOpacity(index);
        OnCountryChange.SafeInvoke(Selected);
    }

    sealed class CountryListAdapter(BaseCountrySelector selector, CountriesContainer container) : InfiniteAdapter
    {
        readonly Dictionary<int, FlagController> items = [];
        int chosen;

        public override bool IsValidIndex(int index) => index >= 0 && index < selector.countries.Length;

        public override void BindItem(Node item, int index, int type)
        {
            var flag = items[index] = item.Need<FlagController>();
            // The offset is read at the click, as Select may have changed it since: flag 7 with
            // offset 5 moves to 2.
            flag.Set(
                container[selector.countries[index]],
                () => selector.paginator.MoveToIndex(index - selector.paginator.IndexOffset)
            );
            flag.Opacity = index < chosen ? selector.precedingItemOpacity : 1;
        }

        public override void UnbindItem(Node item, int index, int type) => items.Remove(index);

        public void SetItemsOpacity(int index)
        {
            // Kept for flags that are bound later; with 3 chosen, 0 to 2 are dimmed and 3 onwards
            // are opaque.
            chosen = index;
            foreach (var (i, flag) in items)
                flag.Opacity = i < chosen ? selector.precedingItemOpacity : 1;
        }
    }
}

public sealed class SearchCountrySelector : BaseCountrySelector
{
    /// <param name="importantCountries">Stand before the others, in this order.</param>
    public void Inject(CountriesContainer container, params string[] importantCountries) =>
        Fill(container, importantCountries);
}

/// <summary>A flag that can be clicked.</summary>
public sealed class FlagController : Component
{
    readonly Button button = null!;
    readonly AddressableSpriteView image = null!;
    Block? onClick;

    public float Opacity
    {
        set => image.Colour = image.Colour with { A = value };
    }

    public void Set(AddressableSprite flag, Block onClick)
    {
        image.SetSprite(flag);
        // Replaces the action of an earlier binding, while the button keeps its one handler from
        // Created.
        this.onClick = onClick;
    }

    protected override void Created() => button.Clicked += () => onClick.SafeInvoke();
}
