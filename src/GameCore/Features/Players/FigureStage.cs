using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Players;

/// <summary>A little stage on which a player's whole figure stands alive.</summary>
public sealed class FigureStage : Component
{
    readonly Performer figure = null!;

    public void Show(Icon icon)
    {
        var icons = ProfileConfiguration.Current.ProfileIcons;
        var pack = icon is PredefinedIcon { Id: var id } ? icons.GetIconByIndexOrDefault(id) : icons.DefaultIcon;
        figure.Show(pack.BigIcon.AssetGUID);
    }

    public void Act() => figure.Act();
}
