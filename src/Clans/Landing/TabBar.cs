/*
 * Keeps the landing's row of tab buttons in step with the clan state. Validate has each button
 * decide on its visibility and count, then sets the gap by how many remain. It runs at the start,
 * on the state's events and whenever the landing calls it. The buttons differ only in when they
 * are offered, what they count and which page they open.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Landing;

/// <summary>The row of buttons at the landing's foot. Few of them stand further apart than many.</summary>
public sealed class TabBarController : Component
{
    readonly Row layoutGroup = null!;
    readonly float fullSpacing = 20;
    readonly int childCountToFullSpacing = 4;
    readonly List<BaseTabButton> tabButtons = [];
    float defaultSpacing;
    State? state;

    public void Validate()
    {
        tabButtons.ForEach(button => button.CheckForUpdates());
        // The buttons must have been checked before this count, since that check sets Active. With
        // the limit at 4, four visible buttons get fullSpacing and five get the row's own gap.
        var isCrowded = tabButtons.Count(button => button.Node.Active) > childCountToFullSpacing;
        layoutGroup.Gap = isCrowded ? defaultSpacing : fullSpacing;
        Layout.Touch(layoutGroup.Node);
    }

    /// <summary>
    /// Buttons that are switched off are gathered too, or they could not come back when they are
    /// offered later.
    /// </summary>
    protected override void Created() => tabButtons.AddRange(Node.Below<BaseTabButton>(inactive: true));

    protected override void Started()
    {
        // The row's own gap has to be read before Validate below writes over it.
        defaultSpacing = layoutGroup.Gap;
        state = ClanCore.Current.State;
        state.OnClanChanged += Follow;
        state.OnJoinRequestsCountChanged += Validate;
        Validate();
    }

    protected override void Destroyed()
    {
        // The state kept from Started is used, so the handlers leave the same object they were
        // added to.
        state?.OnClanChanged -= Follow;
        state?.OnJoinRequestsCountChanged -= Validate;
    }

    void Follow(Clan? clan) => Validate();
}

public abstract class BaseTabButton : Shortcut;

public sealed class ClanTabButton : BaseTabButton
{
    /// <summary>
    /// The clan is tested and not the role, so one that the player has only asked to join counts as
    /// well.
    /// </summary>
    protected override bool IsOffered => Core.State.Clan != null;
    protected override int Count => Core.State.JoinRequestsCount;

    protected override void OnClick() => FragmentsSystem.ShowOwnClan();
}

public sealed class ClanTopTabButton : BaseTabButton
{
    protected override int Count => Core.State.Clan == null ? 1 : 0;

    protected override void OnClick() => FragmentsSystem.ShowLocalClans();
}

public sealed class GamesTabButton : BaseTabButton
{
    protected override bool IsOffered => GamesFragment.HasDeveloperPage;

    protected override void OnClick() => FragmentsSystem.Show<GamesFragment>();
}

public sealed class GlobalChatTabButton : BaseTabButton
{
    protected override bool IsOffered => LandingLinks.HasGlobalChat;

    protected override void OnClick() => LandingLinks.ShowGlobalChat();
}
