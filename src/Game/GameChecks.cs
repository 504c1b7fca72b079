using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;

namespace Vendral.Game;

/// <summary>All that looks over the content for its authors. Whoever reads something new adds its checker here.</summary>
public static class GameChecks
{
    public static void Add()
    {
        BalanceCheck.Add();
        Check.Add("views", ViewsCheck.Run);
        Check.Add("units", UnitCheck.Run);
        Check.Add("data", report => new DataSet("config", "blueprints").Faults().ToList().ForEach(report));
    }
}
