/*
 * Draws a clan's icon, and keeps one drawn for the player's own clan through two subscriptions:
 * one to the state, for a change of clan, and one to the clan held at the moment, for its updates.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>A clan's emblem.</summary>
public sealed class EmblemView : Component
{
    public void Show(Icon? icon) => Node.Need<PredefinedIconView>().SetIcon(icon, ClansConfiguration.ClanIcons);
}

/// <summary>Beside an <see cref="EmblemView"/>: keeps it on the player's own clan, whichever that is.</summary>
public sealed class PlayerClanIconController : Component
{
    State? state;
    Clan? clan;

    protected override void Started()
    {
        state = ClanCore.Current.State;
        state.OnClanChanged += Follow;
        Follow(state.Clan);
    }

    protected override void Destroyed()
    {
        state?.OnClanChanged -= Follow;
        clan?.OnUpdated -= Refresh;
    }

    void Follow(Clan? next)
    {
        // Lets go of the old clan first, or its updates would still redraw this emblem.
        clan?.OnUpdated -= Refresh;
        clan = next;
        clan?.OnUpdated += Refresh;
        Refresh();
    }

    void Refresh() => Node.Need<EmblemView>().Show(clan?.Icon);
}
