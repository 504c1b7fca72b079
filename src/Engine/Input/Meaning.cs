namespace Vendral.Engine;

/// <summary>
/// Tells presses that the player means from those that fall on something else than he saw. Clicks that follow each other in
/// one place all belong to what the first of them hit, and on anything else they are lost. What comes to lie under the
/// pointer by itself takes no press until it can have been seen, nor does a key answer it sooner. What spends something
/// (<see cref="ISpends"/>) waits until the clicks have paused.
/// </summary>
sealed class Meaning
{
    /// <summary>Virtual pixels round the last click of a row.</summary>
    const float SamePlace = 8;

    /// <summary>Seconds until a player who is about to press can stop because of what he sees.</summary>
    const float TimeToSee = .35f;

    /// <summary>The same of a screen that he knows, and which has only come back.</summary>
    const float TimeToRecognise = .2f;

    /// <summary>Seconds until who clicks on and on in one place notices that something else lies there now.</summary>
    const float TimeToStop = 1;

    /// <summary>What the row of clicks belongs to; null if the first came too early to mean anything.</summary>
    (Node? Target, Node? Screen, double Began)? first;
    Vector2 place;
    double lastClick = double.NegativeInfinity;

    /// <summary>What the last click that was meant fell on.</summary>
    (Node? Screen, string? Name) last;

    /// <summary>Under the pointer.</summary>
    (Node? Target, Node? Screen) under;
    double underSince = double.NegativeInfinity;
    double changed = double.NegativeInfinity;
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
        if (screen != under.Screen || screen is { MetAt: null })
        {
            // a curtain shows nothing new, but what it rises from may be
            if (screen?.Below<IClick>().Any() != true)
                return;
            changed = Now;
            // he knows at a glance what has only come back
            underSince = Math.Max(screen.MetAt ?? Now, Now - (TimeToSee - TimeToRecognise));
            if (!isAwaited)
                seenFrom = underSince + TimeToSee;
            screen.MetAt ??= Now;
            under = (target, screen);
        }
        else if (target != null && target != under.Target)
        {
            changed = Now;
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

    /// <summary>He follows with his eyes what a list brings that he has set in motion, and means that with his next click.</summary>
    public void MoveList() => (listMoved, lastClick) = (Now, double.NegativeInfinity);

    /// <summary>Answers whether a press is meant for what it hits.</summary>
    /// <param name="isSecond">It follows another one in the same place.</param>
    public bool Takes(Node? hit, Vector2 pointer, out bool isSecond)
    {
        var isMeant = IsMeant(hit, pointer);
        var (target, screen) = Find(hit);
        isSecond = IsInRow(pointer);
        if (!isSecond)
            first = isMeant ? (target, screen, Now) : null;
        if (isMeant)
            last = (screen, target?.Name);
        End(pointer);
        return isMeant;
    }

    /// <summary>The same of a press to come, also elsewhere than where the pointer rests.</summary>
    public bool IsMeant(Node? hit, Vector2 pointer)
    {
        var (target, screen) = Find(hit);
        if (target?.Get<ISpends>() != null && last != (screen, target.Name) && IsNear(pointer, TimeToStop))
            return false;
        return IsInRow(pointer)
            ? IsOfRow(target, screen)
            : IsAtOnce(target) || IsSeen && (pointer != Input.Pointer || Now - underSince >= TimeToSee);
    }

    /// <summary>
    /// The next click of the row may come half a second after this. But who clicked too early, and goes on until he is heard,
    /// is heard half a second after his first.
    /// </summary>
    public void End(Vector2 pointer)
    {
        if (first != null || !IsInRow(pointer))
            (place, lastClick) = (pointer, Now);
    }

    bool IsInRow(Vector2 pointer) => IsNear(pointer, Input.DoubleClickTime);

    bool IsNear(Vector2 pointer, float seconds) =>
        Now - lastClick < seconds && Vector2.Distance(pointer, place) < SamePlace;

    /// <summary>
    /// Lists are filled anew after each click, so one of their buttons is as good as the other. So is that of the next screen
    /// for who closes page after page or follows hint after hint, as soon as he can see it, and so is a whole screen that is
    /// clicked through.
    /// </summary>
    bool IsOfRow(Node? target, Node? screen)
    {
        if (first is not var (meant, where, began))
            return false;
        if (target == meant || screen == where && IsAtOnce(target) && IsAtOnce(meant))
            return true;
        var isSeen = Now - underSince >= TimeToSee;
        // he clicks where a button is to come, as after a battle, or on the page that he knows to be below
        if (meant == null)
            return isSeen && (screen == where || screen?.MetAt < began && Now - changed >= TimeToStop);
        return screen == where && target?.Name == meant.Name
            || isSeen && (target?.Name == meant.Name || screen?.Get<IAtOnce>() != null);
    }

    static bool IsAtOnce(Node? target) => target?.Above<IAtOnce>() != null;

    static (Node? Target, Node? Screen) Find(Node? hit)
    {
        var screen = hit;
        while (screen != null && screen.Get<IScreen>() == null)
            screen = screen.Parent;
        return (InputState.Handler<IClick>(hit) ?? InputState.Handler<IPress>(hit), screen);
    }
}
