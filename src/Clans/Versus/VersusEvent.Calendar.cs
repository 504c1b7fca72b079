using System.Text.Json.Nodes;
using Vendral.GameCore.Features.Events;

namespace Vendral.Clans.Versus;

// Its row in the calendar of events, which leads to the map and hands out the chest, too.
public sealed partial class VersusEvent : IEventDatesHandler, IEventRouteHandler, IEventRewardHandler
{
    /// <summary>The chest is on its way; a second click must not be told that there is none.</summary>
    bool isTakingReward;

    public int EventTypeId => 0;
    public bool IsRouteAvailable => EventInProccess;
    public bool LeadsBack => true;

    public JsonObject? PresentEvent =>
        Data is { } data
            ? new()
            {
                ["event_type"] = EventTypeId,
                ["event_id"] = 0,
                ["end_date"] = data.EndTime,
                ["got_reward"] = !IsRewardDue,
                ["place"] = data.BattleFinished ? GetCurrentPlaceByClan() : 0,
            }
            : null;

    public void OpenEvent(EventsItemData data) => VersusEventScreens.OpenMap();

    public void TakeEventReward(EventsItemData data, Block onSuccess)
    {
        if (!isTakingReward)
            Take().Forget();

        async Task Take()
        {
            isTakingReward = true;
            try
            {
                if ((await TakeReward()).Success)
                    onSuccess();
            }
            finally
            {
                isTakingReward = false;
            }
        }
    }
}
