using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Roulette.Views;

sealed class RouletteScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<RoulettePanel>("ui/carousel/Carousel", ShownFlag.Set);
        tables.Panel<RouletteProgressPanel>("ui/carousel/Chests", ShownFlag.Set);
        tables.Alert<RouletteChancesRewardsAlert, RouletteChancesRewardsAlertController>("ui/carousel/ChancesAlert");
        tables.Alert<RouletteChestRewardsAlert, RouletteChestRewardsAlertController>("ui/carousel/ChestAlert");
        tables.Alert<RouletteRewardViewAlert, RouletteRewardViewAlertController>("ui/carousel/RewardAlert");
    }
}

/// <summary>Both are refused while no season runs, and while they are open.</summary>
public static class RouletteOpenings
{
    public static bool OpenRoulettePanel(this ICoreScreensSystem screens) => screens.OpenOnce<RoulettePanel>();

    public static bool OpenRouletteProgressPanel(this ICoreScreensSystem screens) =>
        screens.OpenOnce<RouletteProgressPanel>();

    static bool OpenOnce<T>(this ICoreScreensSystem screens)
        where T : CorePanel =>
        VNGC.Features.Roulette() is { IsActive: true }
        && screens[ScreenType.Core].CurrentPanel is not T
        && screens.OpenPanel<T>();
}
