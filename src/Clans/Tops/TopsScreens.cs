/*
 * Registers the fragment of the clan tops with its template and offers a short way to open it.
 */
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Tops;

sealed class TopsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Fragment<ClanTopFragment>(ClanFragmentKind.ClanTop, "ui/clans/tops/ClanTop");
}

public static class TopsOpenings
{
    /// <summary>
    /// Without arguments it opens the world top of clans; target and type reach the page through
    /// Inject.
    /// </summary>
    public static bool ShowClanTop(
        this FragmentsSystem pages,
        TopTargetType target = TopTargetType.Clans,
        TopType type = TopType.World,
        FragmentOptions? options = null
    ) => pages.Show<ClanTopFragment>(options, page => page.Inject(type, target));
}
