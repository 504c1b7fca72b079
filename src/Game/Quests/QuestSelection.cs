using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Quests;

/// <summary>A day, week or month, and the quests that the player gets for it: some of all that there are.</summary>
/// <param name="quests">Those of the period.</param>
/// <param name="onePerKind">Of the quests with the same kind of task only the first one is drawn.</param>
/// <param name="drawsOthers">Those of the last draw come again only where there are too few others.</param>
/// <param name="length">Seconds that are played.</param>
public sealed class QuestSelection(
    IReadOnlyList<Quest> quests,
    int count,
    bool onePerKind,
    bool drawsOthers,
    long length
)
{
    readonly List<string> taken = [];
    IReadOnlyList<string> before = [];

    /// <summary>Play time; both are 0 until a quest of the period begins.</summary>
    public (long Start, long End) Span { get; set; }
    public IReadOnlyList<string> Taken => taken;

    public bool TryTake(string quest)
    {
        if (taken.Count == 0)
        {
            var candidates = quests.Where(q => q.IsAvailable);
            if (onePerKind)
                candidates = candidates.DistinctBy(q => q.Task.Type);
            IEnumerable<string> drawn = ListExtensions.Shuffle(candidates.Select(q => q.Id));
            if (drawsOthers)
                drawn = drawn.OrderBy(before.Contains);
            taken.AddRange(drawn.Take(count));
        }
        return taken.Contains(quest);
    }

    /// <summary>The present period, or the one that begins now.</summary>
    public (long Start, long End) Open(long now) => Span = Span.End > 0 && Span.End >= now ? Span : (now, now + length);

    /// <inheritdoc cref="Deadline.Within"/>
    public long Within(long end, long now) => Deadline.Within(end, now, length);

    /// <summary>The next quest that begins opens a whole new period.</summary>
    public void Close() => Span = default;

    /// <summary>The next quest that asks has new ones drawn.</summary>
    public void DiscardDraw()
    {
        if (taken.Count > 0)
            before = [.. taken];
        taken.Clear();
    }

    /// <summary>Every quest of the draw has it in the save. Quests that are no more are left out.</summary>
    public void Load(IEnumerable<string> saved)
    {
        if (taken.Count == 0)
            taken.AddRange(saved.Intersect(quests.Select(q => q.Id)));
    }
}

/// <summary>Lets a quest begin only when it was drawn.</summary>
/// <param name="quest">The quest's id.</param>
public sealed class SelectionQuestTrigger(string id, string quest, QuestSelection selection) : QuestsTrigger(id)
{
    protected override bool TryStartTrigger() => selection.TryTake(quest);

    public override void ForceReset()
    {
        base.ForceReset();
        selection.DiscardDraw();
    }

    public override void CreateSave(JsonObject data)
    {
        data["isTake"] = IsStarted;
        data["array"] = new JsonArray([.. selection.Taken.Select(t => JsonValue.Create(t))]);
    }

    public override void LoadSave(JsonNode data)
    {
        IsStarted = data.Bool("isTake");
        selection.Load((data.Get("array") as JsonArray ?? []).Select(t => t.Scalar() ?? ""));
    }
}
