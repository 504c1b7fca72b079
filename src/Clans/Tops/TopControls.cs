/*
 * Holds the controls around the tops: switches for target and type, the choice of period, and the
 * row of best countries. The two switches only pair enum values with toggles and leave the rest to
 * ToggleSwitch. Offer adapts the type switch to the chosen target, and UpdateCountriesTop fills
 * the flags from the entries it is given.
 */
using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Tops;

/// <summary>Clans or players.</summary>
public sealed class TopTargetSwitchController : ToggleSwitch<TopTargetType>
{
    readonly Toggle clansTop = null!;
    readonly Toggle playersTop = null!;

    protected override IEnumerable<(TopTargetType, Toggle)> Toggles =>
        [(TopTargetType.Clans, clansTop), (TopTargetType.Players, playersTop)];
}

/// <summary>A country, the world or the recommendations.</summary>
public sealed class TopSwitchController : ToggleSwitch<TopType>
{
    readonly Toggle localTop = null!;
    readonly Toggle worldTop = null!;
    readonly Toggle newTop = null!;
    readonly AddressableSpriteView playerCountryImage = null!;
    readonly Label playerCountryName = null!;

    protected override IEnumerable<(TopType, Toggle)> Toggles =>
        [(TopType.Local, localTop), (TopType.World, worldTop), (TopType.Recommendations, newTop)];

    /// <summary>Only clans are recommended, and their local top is that of the player's clan.</summary>
    public void Offer(TopTargetType target)
    {
        var isClanTop = target == TopTargetType.Clans;
        // Hiding the toggle does not change the type; if recommendations were chosen,
        // PlayerTopListController shows the world top instead.
        newTop.Node.Active = isClanTop;
        MemberTexts.ShowCountry(
            playerCountryImage,
            playerCountryName,
            isClanTop ? ClanTopListController.Country : PlayerTopListController.Country
        );
    }
}

/// <summary>The period of a top.</summary>
public sealed class ClanTopFilterSelectorController : Choice
{
    /// <summary>In the order of <see cref="Tops.DateType"/>.</summary>
    static readonly string[] periodKeys = ["CLANS_TOP_ALL_TIME", "CLANS_TOP_WEEKLY", "CLANS_TOP_DAILY"];

    /// <summary>
    /// The index of the chosen option is cast directly, so index 1 is Weekly. Reordering the keys
    /// or the enum alone would load another period than the label says.
    /// </summary>
    public DateType DateType => (DateType)Value;

    protected override void Created()
    {
        base.Created();
        // The labels are translated once, at creation.
        Options = [.. periodKeys.Select(key => new Option(VNGC.Localization.Get(key)))];
    }
}

/// <summary>The flags of the countries whose clans have the most points.</summary>
public sealed class BestCountries : Component
{
    readonly CountryTopView[] countryTopViews = [];

    /// <summary>
    /// False until the first update, and again after one that brings no known country.
    /// </summary>
    public bool HasCountryTop { get; private set; }

    public void UpdateCountriesTop(List<CountryTopEntry> entries)
    {
        var countries = ProfileConfiguration.Current.Countries;
        // Countries missing from the configuration go first, so they leave no gaps: of a known, an
        // unknown and a known one, the two known fill views 0 and 1. It also keeps the lookups
        // below to codes that have an index.
        var known = entries.ConvertAll(entry => entry.Name).FindAll(code => countries.GetCountryIndex(code) >= 0);
        HasCountryTop = known.Count > 0;
        // With two known countries and three views the third is hidden; countries beyond the
        // number of views are not shown.
        foreach (var (index, view) in countryTopViews.Index())
        {
            view.Node.Active = index < known.Count;
            if (view.Node.Active)
                view.SetView(
                    countries[known[index]],
                    VNGC.Localization.Get(countries.NameKeyOf(known[index]).Needed())
                );
        }
    }
}
