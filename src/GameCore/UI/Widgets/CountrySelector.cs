using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Lets the player choose a country from a strip of flags.</summary>
public sealed class CountrySelector : Component
{
    readonly HorizontalInfiniteController infiniteController = null!;
    readonly ScrollPaginator paginator = null!;
    readonly Label countryText = null!;

    /// <summary>For searches, which may mean all countries.</summary>
    readonly bool needAnyCountry;

    /// <summary>Of all flags but the chosen one.</summary>
    readonly float otherItemOpacity = .5f;

    string[] countries = [];
    FlagAdapter? adapter;

    public event Block<string>? OnCountryChange;

    /// <summary>The code of the chosen country.</summary>
    public string Selected { get; private set; } = "";

    /// <param name="importantCountries">Stand first.</param>
    public void Inject(CountriesContainer container, params string[] importantCountries)
    {
        countries = container.GetCountriesSorted(needAnyCountry, importantCountries);
        paginator.Pages = (0, countries.Length - 1);
        infiniteController.Adapter = adapter = new(this, container);
    }

    /// <summary>A country without a flag chooses the default one.</summary>
    public void Select(string? locale)
    {
        var index = Math.Max(0, Array.IndexOf(countries, locale?.ToLowerInvariant()));
        paginator.IndexOffset = index;
        infiniteController.ToIndex(index);
        paginator.MoveToIndex(index, force: true);
        Choose(index);
    }

    protected override void Created() => paginator.OnPageSelected += Choose;

    void Choose(int index)
    {
        Selected = countries[index];
        countryText.Localize(Selected);
        adapter!.ShowChosen(index);
        OnCountryChange.SafeInvoke(Selected);
    }

    sealed class FlagAdapter(CountrySelector selector, CountriesContainer container) : InfiniteAdapter
    {
        readonly Dictionary<int, FlagController> items = [];
        int chosen;

        public override bool IsValidIndex(int index) => index >= 0 && index < selector.countries.Length;

        public override void BindItem(Node item, int index, int type)
        {
            var flag = items[index] = item.Get<FlagController>()!;
            flag.Set(container[selector.countries[index]], () => selector.paginator.MoveToIndex(index));
            flag.Opacity = index == chosen ? 1 : selector.otherItemOpacity;
        }

        public override void UnbindItem(Node item, int index, int type) => items.Remove(index);

        public void ShowChosen(int index)
        {
            chosen = index;
            foreach (var (i, flag) in items)
                flag.Opacity = i == chosen ? 1 : selector.otherItemOpacity;
        }
    }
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
        this.onClick = onClick;
    }

    protected override void Created() => button.Clicked += () => onClick.SafeInvoke();
}
