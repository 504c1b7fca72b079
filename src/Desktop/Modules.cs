using Vendral.Clans;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Views;
using Vendral.Game.Checks;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop;

/// <summary>What the content of a game may name, and what checks it; comes first in each context.</summary>
static class Modules
{
    public static void Add()
    {
        GameCoreContent.Register();
        ClansContent.Register();
        Templates.Know(typeof(GameChecks).Assembly);
        Templates.Know(typeof(Modules).Assembly);
        Context.Current.Part<BlueprintsPreloader>().Rehearse = DressRehearsal.Play;
    }
}
