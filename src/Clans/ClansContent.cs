using Vendral.GameCore.UI;

namespace Vendral.Clans;

/// <summary>Teaches content files the parts of the clans, once for each game before anything is read.</summary>
public static class ClansContent
{
    public static void Register()
    {
        Templates.Know(typeof(ClansContent).Assembly);
        ScreenTables.Current.Know(typeof(ClansContent).Assembly);
    }
}
