using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>
/// Remembers with what from outside the game last reached its main menu. No check knows everything: an edition whose
/// start failed or was not heard of again makes room for the remembered one, and that for what was shipped. Since the
/// fault may have been another one, it gets another turn later, each time after more good starts.
/// </summary>
public sealed class WayBack
{
    const string Key = "way_back";

    /// <summary>Counts like so many starts that were not heard of again.</summary>
    const int WeightOfFailure = 4;
    const int MostMisses = 8;
    const int LongestRest = 1 << (MostMisses - 1);

    /// <summary>Who closes the game after so many seconds has waited for it in vain.</summary>
    const int Patience = 5;

    readonly Dictionary<string, Subject> subjects = Read();
    readonly double begun = Loop.Real.Now;
    bool hasArrived;

    public WayBack() => Loop.Quitting += Leave;

    public static WayBack Current => Context.Current.Part<WayBack>();

    /// <summary>This start runs with something that was sent.</summary>
    public bool IsOnTrial => subjects.Values.Any(subject => subject.Running.Length > 0);

    /// <summary>The edition to start with: this one, the remembered one, or "" for what was shipped.</summary>
    /// <param name="name">What it is an edition of.</param>
    public string Choose(string name, string latest)
    {
        if (!subjects.TryGetValue(name, out var subject))
            subject = subjects[name] = new();
        var chosen = new[] { latest, subject.Proven }.FirstOrDefault(edition => !subject.IsResting(edition), "");
        if (chosen != latest)
            Logger.Warning(
                nameof(WayBack),
                $"The last start did not get far with \"{latest}\" of {name}. Now: \"{chosen}\""
            );
        Begin(name, chosen);
        return chosen;
    }

    /// <summary>False for an edition that has to wait for its next turn.</summary>
    public bool MayBegin(string name, string edition) => subjects.GetValueOrDefault(name)?.IsResting(edition) != true;

    /// <summary>It is the one with which the game last reached its main menu.</summary>
    public bool IsProven(string name, string edition) => subjects.GetValueOrDefault(name)?.Proven == edition;

    /// <summary>From now on the start runs with another edition.</summary>
    public void Begin(string name, string edition)
    {
        if (hasArrived)
            return;
        subjects[name].Running = edition;
        Write();
    }

    /// <summary>The player has his game: what it runs with is good.</summary>
    public void Arrive()
    {
        if (hasArrived)
            return;
        hasArrived = true;
        foreach (var subject in subjects.Values)
            subject.Arrive();
        Write();
    }

    /// <summary>A step of the start has failed. It may still succeed when it is repeated.</summary>
    public void Fail()
    {
        if (hasArrived || !IsOnTrial)
            return;
        foreach (var subject in subjects.Values)
            subject.Miss(WeightOfFailure);
        Write();
    }

    /// <summary>A player who merely changes his mind says nothing about the files.</summary>
    void Leave()
    {
        if (hasArrived || !IsOnTrial || Loop.Real.Now - begun > Patience)
            return;
        foreach (var subject in subjects.Values)
            subject.Running = "";
        Write();
    }

    /// <summary>What was still running when it was written has not been heard of again.</summary>
    static Dictionary<string, Subject> Read()
    {
        Json.TryParse(Prefs.Get(Key, "{}"), out var notes);
        var subjects = notes.ToDictionary(note => note.Key, note => SaveJson.Read<Subject>(note.Value) ?? new());
        foreach (var subject in subjects.Values)
        {
            subject.Miss(1);
            subject.Running = "";
        }
        return subjects;
    }

    void Write()
    {
        var text = JsonSerializer.Serialize(subjects);
        if (text == Prefs.Get(Key, "{}"))
            return;
        Prefs.Set(Key, text);
        Prefs.Save();
    }

    sealed class Subject
    {
        /// <summary>The game has reached its main menu with it.</summary>
        public string Proven { get; set; } = "";

        /// <summary>Of the start that is under way, or that was not heard of again.</summary>
        public string Running { get; set; } = "";
        public Dictionary<string, Doubt> Doubts { get; set; } = [];

        public bool IsResting(string edition) => Doubts.GetValueOrDefault(edition)?.Rest > 0;

        public void Miss(int weight)
        {
            if (Running.Length == 0)
                return;
            var misses = Math.Clamp((Doubts.GetValueOrDefault(Running)?.Misses ?? 0) + weight, 1, MostMisses);
            Doubts[Running] = new(misses, 1 << (misses - 1));
        }

        public void Arrive()
        {
            foreach (var (edition, doubt) in Doubts.ToList())
                Doubts[edition] = doubt with { Rest = Math.Clamp(doubt.Rest - 1, 0, LongestRest) };
            if (Running.Length > 0)
                Doubts.Remove(Proven = Running);
            Running = "";
        }
    }

    sealed record Doubt(int Misses, int Rest);
}
