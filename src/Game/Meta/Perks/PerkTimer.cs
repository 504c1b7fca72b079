using System.Text.Json.Nodes;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Perks;

/// <summary>
/// Counts down in play time, which goes on while the game is closed and does not follow the computer's clock. It keeps
/// the moment of its end, so it is right whenever it is saved, also before anybody has asked it.
/// </summary>
/// <param name="time">Seconds.</param>
/// <param name="startPercent">How much of it is over when it starts.</param>
public sealed class PerkTimer(long time, int startPercent)
{
    readonly LazyInject<ITimeManager> clock = new();
    long? end;

    public long Time => time;

    /// <summary>0 before it starts and after it ends.</summary>
    public long TimeLeft => end is { } at ? Math.Clamp(at - clock.Value.TotalTime, 0, time) : 0;

    /// <summary>The share that is still to run.</summary>
    public float Percent => time > 0 ? (float)TimeLeft / time : 0;

    /// <summary>Unless it runs already.</summary>
    public void Start() => end ??= clock.Value.TotalTime + time * (100 - Math.Clamp(startPercent, 0, 100)) / 100;

    public void Clear() => end = null;

    public JsonObject CreateSaveData()
    {
        var save = new JsonObject { [PerkSaveKeys.Percent] = Percent, [PerkSaveKeys.TimeLeft] = TimeLeft };
        if (end != null)
            save[PerkSaveKeys.TimeEnd] = end;
        return save;
    }

    public void LoadSaveData(JsonNode? node)
    {
        end = node.Get(PerkSaveKeys.TimeEnd).AsLong() is { } saved
            ? Deadline.Within(saved, clock.Value.TotalTime, time)
            : null;
        if (end == null && node.Float(PerkSaveKeys.Percent) > 0)
            end =
                clock.Value.TotalTime
                + node.Long(PerkSaveKeys.TimeLeft, time)
                - (long)DI.Need<State.ISaveManager>().TimeBetweenSessions;
    }
}
