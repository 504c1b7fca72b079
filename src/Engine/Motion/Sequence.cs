/*
 * Plays its parts on one timeline: Then and With give each a start and stretch the length, and the
 * inherited Seek passes a share that Apply turns back into a moment. Forward or Backward seeks the
 * parts there, depending on the moment shown before. Rewind readies them for another round.
 */
namespace Vendral.Engine;

/// <summary>
/// Tweens, pauses and calls one after another or side by side, moved as one. A part whose own target is gone is left
/// out, the others go on.
/// </summary>
public sealed class Sequence : Tween
{
    sealed record Part(double Start, Tween Tween)
    {
        public bool Done;
    }

    readonly List<Part> parts = [];
    double length;
    double begin;
    double at;

    public Sequence(object target)
        : base(target, 0)
    {
        // Under another curve, the share times the length would not be the time passed.
        Ease(Vendral.Engine.Ease.Linear);
    }

    /// <summary>Adds a tween behind all that is there.</summary>
    public Sequence Then(Tween tween)
    {
        begin = length;
        return With(tween);
    }

    /// <summary>Adds a pause.</summary>
    public Sequence Then(float seconds) => Then(Later(Target, seconds, static () => { }));

    public Sequence Then(Action action) => Then(Later(Target, 0, action));

    /// <summary>Adds a tween that begins together with the one before.</summary>
    public Sequence With(Tween tween)
    {
        if (double.IsInfinity(tween.Length))
            throw new InvalidOperationException("An endless tween cannot be part of a sequence.");
        // Tweens now skips it, so it is not moved twice.
        tween.IsPart = true;
        parts.Add(new(begin, tween));
        // Measured now, so delay and loops must be set before adding. After 1 s with 2 s beside
        // it, the next Then starts at 2.
        length = Math.Max(length, begin + tween.Length);
        Lengthen(length);
        return this;
    }

    internal override void Finish()
    {
        foreach (var part in parts)
            if (!part.Done && part.Tween.Running)
                part.Tween.Finish();
    }

    internal override void Again(bool fromHere)
    {
        base.Again(fromHere);
        Rewind(fromHere);
    }

    internal override void StopFor(object which, bool complete)
    {
        base.StopFor(which, complete);
        for (var i = 0; i < parts.Count && Running; i++)
            parts[i].Tween.StopFor(which, complete);
    }

    protected override void Apply(float share)
    {
        var from = at;
        at = share * length;
        if (at >= from)
            Forward();
        else
            Backward(from);
    }

    protected override void Rewind(bool fromHere)
    {
        // Last to first, so that of parts changing the same value, the earliest one's start
        // remains.
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            parts[i].Done = false;
            parts[i].Tween.Again(fromHere);
        }
        at = 0;
    }

    void Forward()
    {
        // A step from 0.4 to 1.3 ends a part lasting until 1 before the part starting there reads
        // its first value.
        for (var i = 0; i < parts.Count && Running; i++)
        {
            var part = parts[i];
            if (part.Done || part.Start > at + Hair || !part.Tween.Running || !part.Tween.Seek(at - part.Start))
                continue;
            part.Done = true;
            part.Tween.TellEnd();
        }
    }

    void Backward(double from)
    {
        // From 2.5 back to 0.5, a part from 1 to 3 returns to its start before one from 0 to 1 is
        // set halfway.
        for (var i = parts.Count - 1; i >= 0 && Running; i--)
        {
            var part = parts[i];
            if (part.Start > from || part.Start + part.Tween.Length <= at || !part.Tween.Running)
                continue;
            part.Done = false;
            part.Tween.Seek(Math.Max(0, at - part.Start));
        }
    }
}
