using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// Hands one part of the save to its owner and brings it back, with what he has not read of it
/// (<see cref="UnreadParts"/>). A part that he cannot take costs the player that part alone: its owner begins anew, and it
/// stays set aside inside the new one, as a member that nobody else reads.
/// <para>
/// Only another build of the game tries it again, once. If that can read it, it comes back in place of the new one, unless
/// the player has lived longer with the new one by then: that would cost him more than it brings.
/// </para>
/// <para>One that its owner cannot write holds back no other, either: it stays in the save as it was.</para>
/// </summary>
/// <param name="name">For the log.</param>
public sealed class SavedPart(string name)
{
    const string Aside = "set_aside";
    const string Part = "part";

    /// <summary>The last build that could not read it.</summary>
    const string Build = "build";

    /// <summary>Seconds of play time that led to it, and that were played since.</summary>
    const string Before = "before";
    const string Since = "since";

    JsonNode? unread;
    JsonObject? aside;

    /// <summary>As it stands in the save.</summary>
    JsonNode? last;

    /// <summary>How often a part was saved in an older form, because its owner could not write it.</summary>
    public static int Failures => Context.Current.Part<Faults>().Unwritten;

    /// <summary>This start has set a part aside, and the player does not know yet.</summary>
    public static bool HasUntoldLoss
    {
        get => Context.Current.Part<Faults>().HasUntoldLoss;
        set => Context.Current.Part<Faults>().HasUntoldLoss = value;
    }

    /// <param name="read">
    /// Answers what would be saved right after the reading. It replaces all that its owner has, also what an attempt has
    /// left that threw half way; null is for a new player.
    /// </param>
    public void Read(JsonNode? saved, Func<JsonNode?, JsonNode?> read)
    {
        last = saved;
        aside = HasProgress(saved.Get(Aside).Get(Part)) ? saved.Get(Aside)?.DeepClone().AsObject() : null;
        var isMissed = aside != null && aside.Long(Since) <= aside.Long(Before);
        if (isMissed && aside.Text(Build) != Device.Revision && TryRead(aside.Get(Part), read))
        {
            Logger.Warning(nameof(SavedPart), $"{name} can be read again, and is back.");
            aside = null;
            return;
        }
        if (!TryRead(saved, read))
        {
            read(null);
            if (!isMissed && HasProgress(saved))
            {
                aside = new() { [Part] = WithoutAside(saved) };
                HasUntoldLoss = true;
            }
        }
        aside?[Build] = Device.Revision;
    }

    /// <summary>
    /// The record for the save: what its owner writes, with all in it that only other versions of the game read.
    /// </summary>
    public JsonNode? Write(Func<JsonNode?> write)
    {
        try
        {
            return last = Complete(write());
        }
        catch (Exception e)
        {
            Logger.Exception(new InvalidDataException($"{name} cannot be written, and stays as it was saved last.", e));
            Context.Current.Part<Faults>().Unwritten++;
            return last?.DeepClone();
        }
    }

    JsonNode? Complete(JsonNode? written)
    {
        UnreadParts.PutBack(unread, written);
        if (aside == null || written is not JsonObject record)
            return written;
        var before = aside.Long(Before, TimeModule.TotalTime);
        (aside[Before], aside[Since]) = (before, TimeModule.TotalTime - before);
        record[Aside] = aside.DeepClone();
        return written;
    }

    bool TryRead(JsonNode? saved, Func<JsonNode?, JsonNode?> read)
    {
        unread = null;
        try
        {
            var known = read(saved);
            unread = UnreadParts.Find(saved, known);
            return true;
        }
        // without a saved part the fault is the program's own
        catch (Exception e) when (saved != null)
        {
            Logger.Exception(new InvalidDataException($"{name} cannot be read, and begins anew.", e));
            return false;
        }
    }

    /// <summary>All else would be read as a new player's, and cost him what he has by then.</summary>
    static bool HasProgress(JsonNode? part) => part is JsonObject { Count: > 0 };

    static JsonNode? WithoutAside(JsonNode? saved)
    {
        var part = saved?.DeepClone();
        (part as JsonObject)?.Remove(Aside);
        return part;
    }

    sealed class Faults
    {
        public int Unwritten;
        public bool HasUntoldLoss;
    }
}
