using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.State;

public enum ChestStatus
{
    Locked = 0,
    Opening = 1,
    Opened = 2,
}

/// <summary>The player's chests, and when the next ones are due.</summary>
public sealed class ChestsState : BaseState
{
    /// <summary>Seconds until a new player gets the first free chest.</summary>
    const long FirstFreeChest = 900;

    public override string Key => "chests_state";

    /// <summary>Those that wait in their places, the oldest first.</summary>
    public List<ChestSaveData> Chests { get; } = [];
    public ChestProgressSaveData Progress { get; private set; } = new();

    /// <summary>In play time, as the next one.</summary>
    public long FreeChestReceivedTime { get; set; }

    /// <summary>When the day began in which <see cref="WinExtraChestReceivedCount"/> extra chests were won.</summary>
    public long WinExtraChestReceivedTime { get; set; }
    public int WinExtraChestReceivedCount { get; set; }

    /// <summary>The player has won a chest before.</summary>
    public bool IsNotFirstChest { get; set; }

    /// <summary>How many of the fixed first chests are behind the player.</summary>
    public int TutorialChestIndex { get; set; }
    public int ChestReceivedCount { get; set; }

    /// <summary>Needs the game's time in the root "core".</summary>
    public override void ReadSaveData(JsonNode data)
    {
        Chests.Clear();
        Chests.AddRange((data.Get("chests") as JsonArray ?? []).Select(Read));
        NumberTutorialChests();
        var progress = data.Get("progress");
        Progress = new() { Index = Math.Max(0, progress.Int("index")), WinCount = progress.Int("win_count") };
        // the name says the opposite of what it holds
        IsNotFirstChest = data.Bool("is_first_chest");
        FreeChestReceivedTime = ReadPlayTime(data.Long("free_chest_time"));
        WinExtraChestReceivedTime = ReadPlayTime(data.Long("win_extra_time"));
        WinExtraChestReceivedCount = data.Int("win_extra_count");
        TutorialChestIndex = data.Int("tutor_chest_index");
        ChestReceivedCount = data.Int("chest_count");
        if (FreeChestReceivedTime == 0)
            FreeChestReceivedTime =
                DI.Need<ITimeManager>().TotalTime - DI.Need<ChestsConfig>().FreeChestInterval + FirstFreeChest;
    }

    public override void CreateSaveData(JsonObject data)
    {
        data["chests"] = new JsonArray([.. Chests.Select(c => c.ToJson())]);
        data["progress"] = new JsonObject { ["index"] = Progress.Index.Value, ["win_count"] = Progress.WinCount.Value };
        data["is_first_chest"] = IsNotFirstChest;
        data["free_chest_time"] = FreeChestReceivedTime;
        data["win_extra_time"] = WinExtraChestReceivedTime;
        data["win_extra_count"] = WinExtraChestReceivedCount;
        data["tutor_chest_index"] = TutorialChestIndex;
        data["chest_count"] = ChestReceivedCount;
    }

    static ChestSaveData Read(JsonNode? save)
    {
        var (tier, number) = (save.Int("tier"), save.Int("tut_tier"));
        var status = (ChestStatus)save.Int("status");
        var known = DI.Need<ChestsConfig>().GetChestData(tier, number).Tier;
        return new(known, Enum.IsDefined(status) ? status : default, save.Bool("is_first_chest"), number)
        {
            SavedTier = tier,
            StartOpenTime = save.Long("start_open"),
        };
    }

    /// <summary>Old saves have the server's time instead, which no play can reach.</summary>
    static long ReadPlayTime(long saved)
    {
        var time = DI.Need<ITimeManager>();
        var played = saved > time.TotalTime ? saved - (time.ActualTime - time.TotalTime) : saved;
        return Deadline.Within(played, time.TotalTime, 0);
    }

    /// <summary>Old saves did not tell the fixed first chests apart, and each would hold what the first one does.</summary>
    void NumberTutorialChests()
    {
        foreach (var (number, chest) in Chests.Where(c => c is { Tier: 0, TutorialTier: 0 }).Index())
            chest.TutorialTier = number;
    }
}

/// <param name="tier">0 for one of the fixed first chests.</param>
/// <param name="isFirstChest">The very first chest of the player, which opens at once.</param>
/// <param name="tutorialTier">Which of the fixed first chests it is.</param>
public sealed class ChestSaveData(int tier, ChestStatus status, bool isFirstChest, int tutorialTier)
{
    public int Tier { get; } = tier;

    /// <summary>Another one where the present balance lacks it; a later balance may have it again.</summary>
    public int SavedTier { get; init; } = tier;
    public ChestStatus Status { get; set; } = status;

    /// <summary>Play time; the greatest number until it begins to open.</summary>
    public PLong StartOpenTime { get; set; } = long.MaxValue;
    public bool IsFirstChest => isFirstChest;
    public int TutorialTier { get; set; } = tutorialTier;

    public JsonObject ToJson() =>
        new()
        {
            ["tier"] = SavedTier,
            ["status"] = (int)Status,
            ["start_open"] = StartOpenTime.Value,
            ["is_first_chest"] = IsFirstChest,
            ["tut_tier"] = TutorialTier,
        };
}

public sealed class ChestProgressSaveData
{
    /// <summary>The place in the order of chests that battles give.</summary>
    public PInt Index { get; set; }

    /// <summary>Won battles since the last extra chest.</summary>
    public PInt WinCount { get; set; }
}
