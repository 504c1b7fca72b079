using System.Text.Json;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;

namespace Vendral.GameCore.Features;

/// <summary>
/// Remembers with what from outside the game last came into a battle. No check knows everything: an edition with which
/// the start or a battle failed or was not heard of again makes room for the remembered one, and that for what was
/// shipped. Since the fault may have been another one, it gets another turn later, each time after more good starts.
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
    double begun = Loop.Real.Now;
    bool hasArrived;
    bool hasFailed;

    /// <summary>The start waits for the player, and not he for the start.</summary>
    bool isAsking;

    public WayBack()
    {
        Loop.Quitting += Leave;
        Loop.At(FrameStep.Update, Watch);
    }

    public static WayBack Current => Context.Current.Part<WayBack>();

    /// <summary>The game runs with something that was sent.</summary>
    public bool IsOnTrial => subjects.Values.Any(subject => subject.Edition.Length > 0);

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

    /// <summary>It is the one with which a battle last began.</summary>
    public bool IsProven(string name, string edition) => subjects.GetValueOrDefault(name)?.Proven == edition;

    /// <summary>From now on the start runs with another edition.</summary>
    public void Begin(string name, string edition)
    {
        if (hasArrived)
            return;
        subjects[name].Edition = edition;
        subjects[name].Running = isAsking ? "" : edition;
        Write();
    }

    /// <summary>The start is over: the player is in the main menu, or in his first battle.</summary>
    public void Arrive()
    {
        if (hasArrived)
            return;
        hasArrived = true;
        foreach (var subject in subjects.Values)
            subject.Arrive();
        Write();
    }

    /// <summary>A battle is about to begin. With what was not in one yet, the game may end here.</summary>
    public void EnterBattle()
    {
        if (!hasArrived || hasFailed)
            return;
        begun = Loop.Real.Now;
        foreach (var subject in subjects.Values.Where(subject => subject.Edition != subject.Proven))
            subject.Running = subject.Edition;
        Write();
    }

    /// <summary>The battle goes on: what the game runs with is good, unless another battle could not begin with it.</summary>
    public void Prove()
    {
        Arrive();
        if (hasFailed)
            return;
        foreach (var subject in subjects.Values)
            subject.Prove();
        Write();
    }

    /// <summary>A step of the start has failed, or a battle could not begin. It may still succeed when it is repeated.</summary>
    /// <returns>Not the first time: begun anew, the game does without what was sent last.</returns>
    public bool Fail()
    {
        if (hasFailed || !IsOnTrial)
            return hasFailed;
        hasFailed = true;
        foreach (var subject in subjects.Values)
            subject.Miss(subject.Edition, WeightOfFailure);
        Write();
        return false;
    }

    /// <summary>However the game ends while a question is up, that says nothing about the files.</summary>
    void Watch()
    {
        if (hasArrived || hasFailed || HasQuestion == isAsking)
            return;
        isAsking = !isAsking;
        begun = Loop.Real.Now;
        foreach (var subject in subjects.Values)
            subject.Running = isAsking ? "" : subject.Edition;
        Write();
    }

    static bool HasQuestion =>
        VNGC.Features.GetFeature<AlertsFeature>()?.HasAlertInSight == true
        || VNGC.Features.Screens()?.CoreScreensSystem.HasOpenedPanels == true;

    /// <summary>A player who merely changes his mind says nothing about the files.</summary>
    void Leave()
    {
        if (Loop.Real.Now - begun > Patience)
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
            subject.Miss(subject.Running, 1);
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
        /// <summary>A battle has begun with it.</summary>
        public string Proven { get; set; } = "";

        /// <summary>Of the start or the battle that is about to begin, or that was not heard of again.</summary>
        public string Running { get; set; } = "";
        public Dictionary<string, Doubt> Doubts { get; set; } = [];

        /// <summary>With what the game runs; empty for what was shipped.</summary>
        [JsonIgnore]
        public string Edition { get; set; } = "";

        public bool IsResting(string edition) => Doubts.GetValueOrDefault(edition)?.Rest > 0;

        public void Miss(string edition, int weight)
        {
            Running = "";
            if (edition.Length == 0)
                return;
            var misses = Math.Clamp((Doubts.GetValueOrDefault(edition)?.Misses ?? 0) + weight, 1, MostMisses);
            Doubts[edition] = new(misses, 1 << (misses - 1));
        }

        public void Arrive()
        {
            Running = "";
            foreach (var (edition, doubt) in Doubts.ToList())
                Doubts[edition] = doubt with { Rest = Math.Clamp(doubt.Rest - 1, 0, LongestRest) };
        }

        public void Prove()
        {
            Running = "";
            if (Edition.Length > 0)
                Doubts.Remove(Proven = Edition);
        }
    }

    sealed record Doubt(int Misses, int Rest);
}
