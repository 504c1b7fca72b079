using Vendral.Clans.Core;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Clans.Kit;

/// <summary>A panel of the clans' layer: the landing, or the global chat over it.</summary>
public abstract class ClanPanel : CorePanel
{
    readonly ContextController contextController = null!;

    /// <summary>Serves the panel's pages, too.</summary>
    public ContextController ContextController => contextController;

    protected static ClanCore Core => ClanCore.Current;
    protected static ClansConfiguration Configuration => Core.Configuration;
    protected ClanPanelsController ClanController => (ClanPanelsController)Controller;
}
