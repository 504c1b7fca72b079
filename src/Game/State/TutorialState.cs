using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.State;

/// <summary>How far the player was led through the game.</summary>
public sealed class TutorialState : BaseState
{
    const string List = "tutorial_episodes";
    const string Id = "tutorial_id";
    const string Hints = "due_hints";

    List<TutorialStepInfo> dueHints = [];
    List<TutorialEpisodeInfo> episodes = [];

    public override string Key => "tutorial_state";

    /// <summary>All that authors have now, in their order.</summary>
    public IReadOnlyList<TutorialEpisodeInfo> Episodes => episodes;

    /// <summary>Those that are still to come; they outlast the episodes.</summary>
    public IReadOnlyList<TutorialStepInfo> DueHints => dueHints;

    /// <summary>A hint was told in this battle, and only an urgent one may follow. It is not saved.</summary>
    public bool HasTaught { get; set; }

    /// <summary>Null until the tutorial runs; it is not saved.</summary>
    public TutorialEpisodeInfo? CurrentEpisode { get; private set; }
    public bool IsStarted { get; private set; }
    public bool IsComplete { get; private set; }

    /// <summary>0 until the player has won the first battle, or left the tutorial out.</summary>
    public int CompletedEpisodesCount => IsComplete ? episodes.Count : episodes.Count(e => e.IsComplete);

    /// <summary>Such a player sees no menu: the curtain rises on a battle.</summary>
    public bool IsBeforeFirstBattle => episodes.Count > 0 && CompletedEpisodesCount == 0;

    public void Start() => IsStarted = true;

    public void SetCurrentEpisode(TutorialEpisodeInfo episode)
    {
        CurrentEpisode = episode;
        episode.Start();
        ForceSave();
    }

    /// <summary>All is behind the player, also what he left out.</summary>
    public void Complete()
    {
        dueHints.Clear();
        CompleteEpisodes();
    }

    /// <summary>The player knows how to play. What nobody can know is still told: the urgent hints.</summary>
    public void LeaveOut()
    {
        dueHints.RemoveAll(hint => !hint.Data.Urgent);
        CompleteEpisodes();
    }

    /// <summary>Null once it was told, or was needless.</summary>
    public TutorialStepInfo? FindHint(TutorialTriggerKey subject) => dueHints.Find(due => due.Data.Event == subject);

    /// <summary>Of a hint that has no lesson: what is said of its subject to a player who has fought so many battles.</summary>
    public TutorialStepData? FindLine(TutorialTriggerKey subject, int battles) =>
        dueHints.Find(due => due.Data is { Asset: "" } line && line.Event == subject && line.IsFor(battles))?.Data;

    public void CompleteHint(TutorialStepInfo hint)
    {
        HasTaught = true;
        Forget(due => due == hint);
    }

    /// <summary>Who does a thing by himself needs no hint at it, nor a second one.</summary>
    public void LearnByDoing(TutorialTriggerKey subject) => Forget(due => due.Data.Event == subject);

    void Forget(Predicate<TutorialStepInfo> isNeedless)
    {
        if (dueHints.RemoveAll(isNeedless) > 0)
            ForceSave();
    }

    public void CompleteEpisodes()
    {
        foreach (var episode in episodes)
            episode.Complete();
        SetComplete(true);
    }

    public void SetComplete(bool value)
    {
        IsComplete = value;
        ForceSave();
    }

    /// <summary>Episodes that authors removed since are forgotten, new ones are still to come.</summary>
    public override void ReadSaveData(JsonNode data)
    {
        (IsStarted, IsComplete) = (data.Bool(TutorialEpisodeInfo.Started), data.Bool(TutorialEpisodeInfo.Completed));
        var config = DI.Need<IConfigsProvider>().GetConfig<TutorialConfig>();
        episodes = [.. (config?.Episodes ?? []).Select((e, i) => new TutorialEpisodeInfo(e, i))];
        foreach (var saved in data.Get(List) as JsonArray ?? [])
            if (episodes.Find(e => e.Id == saved.Text(Id)) is { } episode)
                ReadSubState(saved!, episode);
        // a save from before there were hints gets them only while its tutorial goes on
        var due = (data.Get(Hints) as JsonArray)?.Select(id => id?.ToString()).ToList();
        dueHints =
        [
            .. (config?.Hints ?? [])
                .Where(hint => due?.Contains(hint.Id) ?? !IsComplete)
                .Select((hint, i) => new TutorialStepInfo(hint, i)),
        ];
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[TutorialEpisodeInfo.Started] = IsStarted;
        data[TutorialEpisodeInfo.Completed] = IsComplete;
        data[List] = new JsonArray([.. episodes.Select(Write)]);
        data[Hints] = new JsonArray([.. dueHints.Select(hint => JsonValue.Create(hint.Data.Id))]);

        static JsonObject Write(TutorialEpisodeInfo episode)
        {
            var saved = new JsonObject { [Id] = episode.Id };
            SaveSubState(saved, episode);
            return saved;
        }
    }
}

public sealed class TutorialEpisodeInfo(TutorialEpisodeData data, int index) : BaseSubState
{
    internal const string Started = "is_started";
    internal const string Completed = "is_complete";

    public override string Key => "tutorial_episode";
    public TutorialEpisodeData Data => data;
    public string Id => data.Id;

    /// <summary>Its place among all.</summary>
    public int Index => index;
    public IReadOnlyList<TutorialStepInfo> Steps { get; } =
    [.. data.StepDatas.Select((s, i) => new TutorialStepInfo(s, i))];
    public TutorialStepInfo? CurrentStep { get; set; }
    public bool IsStarted { get; private set; }
    public bool IsComplete { get; private set; }

    public void Start() => IsStarted = true;

    public void Complete() => IsComplete = true;

    public override void ReadSaveData(JsonNode data) =>
        (IsStarted, IsComplete) = (data.Bool(Started), data.Bool(Completed));

    public override void CreateSaveData(JsonObject data) => (data[Started], data[Completed]) = (IsStarted, IsComplete);
}

/// <summary>Nothing of it is saved: who returns begins the episode at one of its entry points.</summary>
public sealed class TutorialStepInfo(TutorialStepData data, int index)
{
    public TutorialStepData Data => data;

    /// <summary>Its place in the episode.</summary>
    public int Index => index;

    /// <summary>In play time, as the next one.</summary>
    public long StartTime { get; private set; }

    /// <summary>When a step is over that only waits.</summary>
    public long CompleteTime { get; private set; }
    public bool IsStarted { get; private set; }
    public bool IsComplete { get; private set; }

    /// <summary>Seconds for which the player has had the words of a hint before him, in all.</summary>
    public double TimeInSight { get; set; }

    public void Start()
    {
        IsStarted = true;
        StartTime = TimeModule.TotalTime;
        CompleteTime = StartTime + data.DelayTime;
    }

    public void Complete() => IsComplete = true;
}
