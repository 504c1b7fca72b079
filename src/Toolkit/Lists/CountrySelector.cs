using Vendral.GameCore.UI.Widgets;

namespace Vendral.Toolkit.Lists;

/// <summary>All countries by name, none before the others.</summary>
public sealed class CountrySelector : BaseCountrySelector
{
    public void Inject(CountriesContainer container) => Fill(container, []);
}
