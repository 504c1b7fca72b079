/*
 * Enters the registration panel and the two player pages in the screen tables, and gives other
 * code extension methods to open them. OpenRegistration first checks that the player is
 * unregistered and not being asked already. OpenPlayerInfo opens the fragment screen and passes on
 * to ShowPlayerInfo, which can also be called directly on a FragmentsSystem that is at hand.
 * PlayerFragment gives the pages their id, derived from their kind.
 */
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Players;

sealed class PlayerScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<PlayerRegisterPanel>("ui/players/Registration", ShownFlag.Untouched);
        // Opening by kind is turned down because this page needs a player id, which ShowPlayerInfo
        // injects.
        tables.Fragment<PlayerInfoFragment>(PlayerFragmentKind.Player, "ui/players/Profile", opensByKind: _ => false);
        tables.Fragment<PlayerEditFragment>(PlayerFragmentKind.PlayerEdit, "ui/players/ProfileEdit");
    }
}

public static class PlayerOpenings
{
    /// <summary>
    /// False for a player who is registered; neither handler is called then. Nor is that of a second click, while the player
    /// is being asked already.
    /// </summary>
    public static bool OpenRegistration(this ICoreScreensSystem screens, PlayerRegisterPanelOptions options) =>
        !VNGC.Features.PlayerCore().Registered
        && (screens.IsRegistering() || screens.OpenPanel<PlayerRegisterPanel>(panel => panel.InjectOptions(options)));

    /// <summary>The player is being asked who he is.</summary>
    public static bool IsRegistering(this ICoreScreensSystem screens) =>
        screens[ScreenType.Core].Find<PlayerRegisterPanel>() is { IsAsking: true };

    public static bool OpenPlayerInfo(
        this ICoreScreensSystem screens,
        string playerId,
        FragmentOptions? options = null
    ) => screens.OpenFragment(ShownFlag.Set, pages => pages.ShowPlayerInfo(playerId, options));

    /// <summary>
    /// Shown by type rather than by kind, so that the callback gets the page itself and can hand it
    /// the id.
    /// </summary>
    public static bool ShowPlayerInfo(this FragmentsSystem pages, string playerId, FragmentOptions? options = null) =>
        pages.Show<PlayerInfoFragment>(options, page => page.Inject(playerId));

    /// <summary>
    /// The kind is enough here, as the page is given no player id.
    /// </summary>
    public static bool ShowPlayerEdit(this FragmentsSystem pages, FragmentOptions? options = null) =>
        pages.ShowFragment(PlayerFragmentKind.PlayerEdit, options);
}

/// <summary>A page about a player.</summary>
public abstract class PlayerFragment : Fragment
{
    public abstract PlayerFragmentKind Kind { get; }
    public override int FragmentId => FragmentKindUtils.GetFragmentId(Kind);

    protected static PlayerCore PlayerCore => VNGC.Features.PlayerCore();
}
