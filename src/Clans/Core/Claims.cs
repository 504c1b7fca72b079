using System.Text.Json.Nodes;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Core;

/// <summary>
/// Rewards that the server marks as taken and the game pays. A claim is noted on the disk before it is sent, and the note
/// goes in the save that has the goods. The server answers a repeated claim as it did the first, so a game that ended in
/// between only has to ask again.
/// </summary>
public sealed class Claims
{
    /// <summary>The player has had it, a moment ago or long since. Nothing to tell him.</summary>
    public const long AlreadyPaid = -305;

    const string SaveKey = "clms";

    readonly List<ClaimNote> notes = [];
    readonly OpenWishes running = new();

    /// <summary>A list that left the server before the claim arrived may still offer these.</summary>
    readonly HashSet<ClaimNote> paid = [];

    /// <summary>Those that wait for their answer. Their owner claims them again when the game starts.</summary>
    public List<ClaimNote> Open(string kind) => notes.FindAll(note => note.Kind == kind);

    public bool IsOpen(ClaimNote note) => notes.Contains(note);

    /// <summary>
    /// After a failure of the save nothing is sent; after one of the server the note stays. Who claims the same meanwhile gets
    /// the same answer.
    /// </summary>
    /// <param name="pay">Hands the goods over at once. False when the answer grants none, which is a failure.</param>
    /// <param name="giveUp">Asked after a failure of the server. Where it answers true the note goes, too.</param>
    public Task<AsyncResult<T>> Claim<T>(
        ClaimNote note,
        ISaveProvider saves,
        Func<Task<AsyncResult<T>>> ask,
        Predicate<T> pay,
        Predicate<AsyncResult>? giveUp = null
    )
    {
        return running.Ask(note, Run);

        async Task<AsyncResult<T>> Run()
        {
            if (paid.Contains(note))
                return new(AlreadyPaid, "It is claimed already.");
            if (await Note(note, saves) is { Success: false } unsaved)
                return new(unsaved.ErrorCodeOrDefault, unsaved.ErrorMessage);
            var answer = await ask();
            if (!answer.Success)
            {
                if (giveUp?.Invoke(answer.Outcome) == true)
                    Drop(note, saves);
                return answer;
            }
            var isPaid = pay(answer.Result);
            Drop(note, saves);
            if (!isPaid)
                return new(-1, "There is nothing to claim.");
            paid.Add(note);
            return answer;
        }
    }

    /// <summary>Nothing may be sent unless this succeeds.</summary>
    async Task<AsyncResult> Note(ClaimNote note, ISaveProvider saves)
    {
        if (IsOpen(note))
            return default;
        notes.Add(note);
        var saved = await saves.ForceSaveAsync();
        if (!saved.Success)
            notes.Remove(note);
        return saved;
    }

    /// <summary>In the save that has the goods.</summary>
    void Drop(ClaimNote note, ISaveProvider saves)
    {
        notes.Remove(note);
        saves.Save(SavePriority.Important);
    }

    internal void ToJson(JsonObject json)
    {
        if (notes.Count > 0)
            json[SaveKey] = new JsonArray([
                .. notes.Select(note => new JsonObject { ["kind"] = note.Kind, ["id"] = note.Id }),
            ]);
    }

    internal void FromJson(JsonNode data)
    {
        notes.Clear();
        foreach (var note in data.Get(SaveKey) as JsonArray ?? [])
            notes.Add(new(note.Text("kind"), note.Text("id")));
    }
}

/// <param name="Id">All that its owner needs to claim it again.</param>
public sealed record ClaimNote(string Kind, string Id);
