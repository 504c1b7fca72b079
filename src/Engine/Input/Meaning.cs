namespace Vendral.Engine;

/// <summary>
/// Tells presses that the player means from those that fall on something else than he saw. Clicks that follow each other in
/// one place all belong to what the first of them hit, and on anything else they are lost. What comes to lie under the
/// pointer by itself takes no press until it can have been seen, nor does a key answer it sooner.
/// </summary>
sealed class Meaning
{
    /// <summary>Virtual pixels round the last click of a row.</summary>
    const float SamePlace = 8;

    /// <summary>Seconds until a player who is about to press can stop because of what he sees.</summary>
    const float TimeToSee = .35f;

    /// <summary>The same where he knows what he sees.</summary>
    const float TimeToKnow = .2f;

    /// <summary>What all windows and pages are closed with.</summary>
    const string Cross = "closeButton";

    (Node? Target, string Name, Node? Screen) first;
    Vector2 place;
    double lastClick = double.NegativeInfinity;

    /// <summary>Under the pointer.</summary>
    (Node? Target, Node? Screen) under;
    double underSince = double.NegativeInfinity;
    double listMoved = double.NegativeInfinity;
    double seenFrom = double.NegativeInfinity;

    static double Now => Loop.Real.Now;

    /// <summary>Whoever presses now has seen what lies there, wherever he does.</summary>
    public bool IsSeen => Now >= seenFrom;

    /// <summary>The same of a key that answers a screen: he may have seen the one below it for long.</summary>
    public bool IsAnswerable => IsSeen && !(Now - under.Screen?.MetAt < TimeToSee);

    /// <summary>
    /// Before the pointer moves in a frame: what lies there now, and did not in the last one, came by itself or with a click.
    /// </summary>
    /// <param name="isAwaited">The player has just done something, and this may be what he did it for.</param>
    public void Look(Node? hit, bool isAwaited)
    {
        var (target, screen) = Find(hit);
        if (screen != under.Screen)
        {
            // a curtain shows nothing new, but what it rises from may be
            if (screen?.Below<IClick>().Any() != true)
                return;
            underSince = Now;
            if (!isAwaited)
                seenFrom = Now + TimeToSee;
            screen.MetAt ??= Now;
            under = (target, screen);
        }
        else if (target != null && target != under.Target)
        {
            if (Now - listMoved > Input.DoubleClickTime)
                underSince = Now;
            under.Target = target;
        }
    }

    /// <summary>The player has brought the pointer to what lies there.</summary>
    /// <param name="hasMoved">It did not only tremble.</param>
    public void Point(Node? hit, bool hasMoved)
    {
        var now = Find(hit);
        if (hasMoved || now.Target != under.Target)
            underSince = double.NegativeInfinity;
        now.Screen?.MetAt ??= double.NegativeInfinity;
        under = now;
    }

    /// <summary>He follows with his eyes what a list brings that he has set in motion.</summary>
    public void MoveList() => listMoved = Now;

    /// <summary>Answers whether a press is meant for what it hits.</summary>
    /// <param name="isSecond">It follows another one in the same place.</param>
    public bool Takes(Node? hit, Vector2 pointer, out bool isSecond)
    {
        var now = Find(hit);
        isSecond = Now - lastClick < Input.DoubleClickTime && Vector2.Distance(pointer, place) < SamePlace;
        End(pointer);
        if (isSecond)
            return IsOfRow(now.Target, now.Screen);
        var isSeen = IsAtOnce(now.Target) || IsSeen && Now - underSince >= TimeToSee;
        first = isSeen ? (now.Target, now.Target?.Name ?? "", now.Screen) : default;
        return isSeen;
    }

    /// <summary>The button went up; the next click of the row may come so long after that.</summary>
    public void End(Vector2 pointer) => (place, lastClick) = (pointer, Now);

    /// <summary>Lists are filled anew after each click, so one of their buttons is as good as the other.</summary>
    bool IsOfRow(Node? target, Node? screen) =>
        target == first.Target
        || target != null
            && (
                screen == first.Screen
                    ? target.Name == first.Name || IsAtOnce(target) && IsAtOnce(first.Target)
                    : target.Name == Cross && first.Name == Cross && IsKnown(screen)
            );

    /// <summary>Who closes one page after the other has seen the next one before.</summary>
    bool IsKnown(Node? screen) => Now - underSince >= TimeToKnow && Now - screen?.MetAt > Input.DoubleClickTime;

    static bool IsAtOnce(Node? target) => target?.Above<IAtOnce>() != null;

    static (Node? Target, Node? Screen) Find(Node? hit)
    {
        var screen = hit;
        while (screen != null && screen.Get<IScreen>() == null)
            screen = screen.Parent;
        return (InputState.Handler<IClick>(hit) ?? InputState.Handler<IPress>(hit), screen);
    }
}
