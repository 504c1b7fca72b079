using System.Globalization;
using System.Text.Json.Nodes;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Versus;

/// <summary>What is kept of the versus event between two looks at the server.</summary>
public sealed class VersusEventState
{
    const string InfoKey = "versus_event_info";
    const string EnergyKey = "versus_event_energy_data";
    const string ShowedKey = "versus_event_showed";
    const string FightKey = "fight";
    const string FightPaidKey = "fight_paid";

    public VersusEventInfo VersusEventInfo { get; private set; } = new();
    public VersusEventEnergyState EnergyState { get; private set; } = new();

    /// <summary>The player was told how it goes.</summary>
    public bool VersusEventShowed { get; set; }

    /// <summary>The one that goes on, or whose result the server has not confirmed.</summary>
    internal VersusFight? Fight { get; set; }

    /// <summary>The server may have taken the energy for a fight that never began. The next one is free then.</summary>
    public bool IsFightPaid { get; internal set; }

    // two of its members are texts that hold documents of their own
    public JsonObject ToJson()
    {
        var json = new JsonObject
        {
            [InfoKey] = VersusEventInfo.ToJson().ToJsonString(),
            [EnergyKey] = EnergyState.ToJson().ToJsonString(),
            [ShowedKey] = VersusEventShowed,
            [FightPaidKey] = IsFightPaid,
        };
        if (Fight != null)
            json[FightKey] = Fight.ToJson();
        return json;
    }

    public void FromJson(JsonNode? data)
    {
        if (data == null)
            return;
        if (Json.TryParse(data.Text(InfoKey), out var info))
            VersusEventInfo = VersusEventInfo.Read(info);
        if (Json.TryParse(data.Text(EnergyKey), out var energy))
            EnergyState = VersusEventEnergyState.Read(energy);
        VersusEventShowed = data.Bool(ShowedKey);
        IsFightPaid = data.Bool(FightPaidKey);
        Fight = VersusFight.Read(data.Get(FightKey));
    }
}

/// <summary>Belongs to one event, and begins anew with the next.</summary>
public sealed class VersusEventInfo
{
    const string EndDataKey = "end_data";
    const string BattleDelayTimerListKey = "battle_delay_timer_list";
    const string LastPointKey = "LastAttackedPointStatus";
    const string ShowStarsKey = "NeedToShowStars";

    /// <summary>By which the event is known; -1 before the first.</summary>
    public long EndDate { get; set; } = -1;

    /// <summary>Until when each point is left alone. One that was never won has no entry.</summary>
    public Dictionary<int, long> BattleDelayTimerList { get; private set; } = [];

    /// <summary>Of the last fight.</summary>
    public (int Id, bool Win) LastAttackedPointStatus { get; set; }

    /// <summary>The stars of that fight have yet to fall on the map.</summary>
    public bool NeedToShowStars { get; set; }

    public void Reset() =>
        (EndDate, BattleDelayTimerList, LastAttackedPointStatus, NeedToShowStars) = (-1, [], (-1, false), false);

    internal JsonObject ToJson() =>
        new()
        {
            [EndDataKey] = EndDate,
            [BattleDelayTimerListKey] = new JsonObject(
                BattleDelayTimerList.Select(point =>
                    KeyValuePair.Create(
                        point.Key.ToString(CultureInfo.InvariantCulture),
                        (JsonNode?)JsonValue.Create(point.Value)
                    )
                )
            ),
            [LastPointKey] = new JsonObject
            {
                ["Item1"] = LastAttackedPointStatus.Id,
                ["Item2"] = LastAttackedPointStatus.Win,
            },
            [ShowStarsKey] = NeedToShowStars,
        };

    /// <summary>The last fight has had its show.</summary>
    internal static VersusEventInfo Read(JsonNode data)
    {
        var info = new VersusEventInfo { EndDate = data.Long(EndDataKey, -1) };
        foreach (var (id, until) in data.Get(BattleDelayTimerListKey) as JsonObject ?? [])
            if (int.TryParse(id, CultureInfo.InvariantCulture, out var point))
                info.BattleDelayTimerList[point] = until.AsLong() ?? 0;
        return info;
    }
}

/// <summary>The energy as the server last told it.</summary>
public sealed class VersusEventEnergyState
{
    public int CurrentEnergy { get; private set; }
    public int MaxEnergy { get; private set; }

    /// <inheritdoc cref="VersusEventEnergyData" path="/param[@name='EnergyRegenDate']"/>
    public long EnergyRegenDate { get; private set; } = -1;

    /// <inheritdoc cref="VersusEventEnergyData" path="/param[@name='BuysLeft']"/>
    public int BuysLeft { get; private set; } = -1;
    public long FullRegenTime { get; private set; } = -1;

    public void FromEnergyData(VersusEventEnergyData data) =>
        (CurrentEnergy, MaxEnergy, EnergyRegenDate, BuysLeft, FullRegenTime) = data;

    internal JsonObject ToJson() =>
        new()
        {
            ["current_energy"] = CurrentEnergy,
            ["max_energy"] = MaxEnergy,
            ["energy_regen_date"] = EnergyRegenDate,
            ["buys_left"] = BuysLeft,
            ["full_regen_time"] = FullRegenTime,
        };

    internal static VersusEventEnergyState Read(JsonNode data) =>
        new()
        {
            CurrentEnergy = data.Int("current_energy"),
            MaxEnergy = data.Int("max_energy"),
            EnergyRegenDate = data.Long("energy_regen_date", -1),
            BuysLeft = data.Int("buys_left", -1),
            FullRegenTime = data.Long("full_regen_time", -1),
        };
}

/// <param name="EndDate">Of the event in which it is fought.</param>
/// <param name="Win">Null while it goes on.</param>
/// <param name="Score">What it did to the boss; negative for none.</param>
sealed record VersusFight(int PointId, long EndDate, bool? Win = null, int Score = -1)
{
    /// <summary>One that the game did not outlive is lost.</summary>
    public static VersusFight? Read(JsonNode? data) =>
        data == null ? null : new(data.Int("point"), data.Long("end_date"), data.Bool("win"), data.Int("score", -1));

    public JsonObject ToJson()
    {
        var json = new JsonObject
        {
            ["point"] = PointId,
            ["end_date"] = EndDate,
            ["score"] = Score,
        };
        if (Win is { } win)
            json["win"] = win;
        return json;
    }
}
