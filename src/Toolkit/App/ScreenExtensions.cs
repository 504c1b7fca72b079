/*
 * Adds shorthands to the framework's canvas, country, cache, icon and fragment types; each works
 * out its answer anew from the object it is given and keeps nothing itself.
 */
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Scaling;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Toolkit.App;

public static class ScreenExtensions
{
    extension(UICanvas)
    {
        // True only if both the low and the high corner lie within the canvas, so an element that
        // sticks out partly counts as not visible.
        public static bool IsVisibleOnCanvas(Node canvas, Node element)
        {
            var (outer, inner) = (canvas.WorldRect, element.WorldRect);
            return outer.Contains(inner.Low) && outer.Contains(inner.High);
        }
    }

    extension(CountriesContainer countries)
    {
        public int Count => countries.GetCountriesSorted(needAnyCountry: true).Length;
        public int DefaultCountryIndex => countries.GetCountryIndex(CountriesContainer.DefaultCountry);

        // Only the exact default name becomes "vn"; any other, even an unknown one, comes back
        // unchanged.
        public string GetCountryCodeName(string name) => name == CountriesContainer.DefaultCountry ? "vn" : name;
    }

    extension(ResourceCache cache)
    {
        public bool Initialized => cache.State == CacheState.Initialized;
    }

    public static void ClearIcon(this PredefinedIconView view) => view.SetIcon(null, null);

    public static bool ShowSettings(this FragmentsSystem fragments, FragmentOptions? options = null) =>
        fragments.ShowFragment(CoreFragmentKind.Settings, options);
}
