using Vendral.Clans;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Views;
using Vendral.Game.Checks;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI;

namespace Vendral.Desktop;

/// <summary>What the content of a game may name, and what checks it; comes first in each context.</summary>
static class Modules
{
    public static void Add()
    {
        GameCoreContent.Register();
        ClansContent.Register();
        foreach (var assembly in new[] { typeof(GameChecks).Assembly, typeof(Modules).Assembly })
        {
            Templates.Know(assembly);
            ScreenTables.Current.Know(assembly);
        }
        Check.Add("clan server", ClanServerCheck.Run);
        Context.Current.Part<CodePreloader>().Rehearse = DressRehearsal.Play;
        Context.Current.Part<PagePreloader>().Rehearse = PageRehearsal.Play;
    }
}
