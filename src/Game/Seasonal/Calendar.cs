using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DailyLogin;
using Vendral.GameCore.Features.DailyLogin.Views;

namespace Vendral.Game.Seasonal;

/// <summary>The game's side of the daily gifts: a first calendar welcomes the player, a second follows again and again.</summary>
public sealed class Calendar : ICountable
{
    public const int First = 1;
    public const int Following = 2;

    readonly DailyLoginFeature? feature = VNGC.Features.DailyLogin();
    readonly LiveState state;

    public Calendar(LiveState state)
    {
        this.state = state;
        DI.Need<HubPopups>().Set(HubPopup.Calendar, IsDue, OpenByItself);
    }

    public bool IsActive => feature?.IsDailyLoginActive == true;

    /// <summary>Null on the day after the last, which is only for what was missed.</summary>
    public int? Day => feature?.FindDay(feature.CurrentDay)?.Day;

    /// <summary>1 while today's gift waits.</summary>
    public int GetCount() => IsActive && Day is { } day && feature?.CheckRewardTaken(day) == false ? 1 : 0;

    public void Advance()
    {
        if (
            feature == null
            || IsActive
            || LiveEvents.IsLooking
            || !DI.Need<ICommonConditionManager>().IsOpen(Attraction.Calendar)
        )
            return;
        if (!feature.CanDailyLoginTrigger && feature.CurrentDay <= feature.CurrentElementConfig?.DayTimeDuration)
            return;
        feature.TriggerDailyLogin(feature.WasEverStarted ? Following : First);
        if (IsActive)
            state.ForceSave();
    }

    public void Open()
    {
        if (feature == null || !LiveEvents.Screens.OpenDailyLoginPanel())
            return;
        state.CalendarOpened = feature.Today;
        state.ForceSave();
    }

    bool IsDue() => state.CalendarOpened != feature?.Today && GetCount() > 0;

    Task OpenByItself()
    {
        Open();
        return Task.CompletedTask;
    }
}
