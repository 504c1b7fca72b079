using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Shell;

/// <summary>Teaches content files the parts of the framework, once for each game before anything is built.</summary>
public static class GameCoreContent
{
    public static void Register()
    {
        Templates.Know(typeof(GameCoreContent).Assembly);
        ScreenTables.Current.Know(typeof(GameCoreContent).Assembly);
        LocalizationController.Register();
    }
}
