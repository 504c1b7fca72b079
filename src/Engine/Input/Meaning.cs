using System.Diagnostics.CodeAnalysis;

namespace Vendral.Engine;

/// <summary>
/// Tells presses that the player means from those that fall on something else than he saw. What he has brought the pointer
/// to is heard at once; what has come to lie under it by itself after a third of a second, or, where he is clicking on and
/// on, as soon as he must have noticed. Both count from when it came, whatever he does meanwhile.
/// </summary>
sealed class Meaning
{
    /// <summary>Virtual pixels round the last press.</summary>
    const float SamePlace = 8;

    /// <summary>Seconds until a player who is about to press can stop because of what he sees.</summary>
    const float TimeToSee = .3f;

    /// <summary>The same of a screen that he knows, and which has only come back.</summary>
    const float TimeToRecognise = .2f;

    /// <summary>Seconds until who clicks on and on in one place notices that something else lies there now.</summary>
    const float TimeToStop = .8f;

    /// <summary>The same where only another price lies in the place of the first, and no window has come with it.</summary>
    const float TimeToStopPaying = 1.7f;

    Vector2 place;
    double lastPress = double.NegativeInfinity;

    /// <summary>What the last press that was meant fell on.</summary>
    Aim last;

    /// <summary>The last press was the second one, on what the first had brought. Whoever presses on then means that.</summary>
    bool isBrought;

    /// <summary>What lies under the pointer, since when it does by itself, and how long he needs to see that.</summary>
    Aim under;
    double since = double.NegativeInfinity;
    float timeToSee;

    /// <summary>When a screen came that nobody had asked for: he may still be on his way to what lay there before.</summary>
    double surprise = double.NegativeInfinity;
    double listMoved = double.NegativeInfinity;

    static double Now => Loop.Real.Now;

    /// <summary>Whoever presses now has seen what lies there, wherever he does.</summary>
    public bool IsSeen => Now - surprise >= TimeToSee;

    /// <summary>
    /// Before the pointer moves in a frame: what lies there now, and did not in the last one, came by itself or with a click.
    /// </summary>
    /// <param name="isAwaited">The player has just done something, and this may be what he did it for.</param>
    public void Look(Node? hit, bool isAwaited)
    {
        var now = Aim.At(hit);
        if (now.Screen != under.Screen)
        {
            if (IsCurtain(now.Screen))
            {
                under = default;
                return;
            }
            if (!isAwaited && under.Screen != null)
                surprise = Now;
            (under, since, timeToSee) = (now, Now, now.Screen.MetAt == null ? TimeToSee : TimeToRecognise);
            now.Screen.MetAt ??= Now;
        }
        else if (now.Target != null && now.Target != under.Target)
        {
            // a window that opens brings one thing after the other
            var isOpening = now.Screen != last.Screen && Now - now.Screen?.MetAt < Input.DoubleClickTime;
            if (!isOpening && Now - listMoved > Input.DoubleClickTime)
                (since, timeToSee) = (Now, TimeToSee);
            under = now;
        }
    }

    /// <summary>The player has brought the pointer to what lies there, unless his hand only slips as he clicks.</summary>
    /// <param name="hasMoved">It did not only tremble.</param>
    public void Point(Node? hit, bool hasMoved)
    {
        var now = Aim.At(hit);
        if (hasMoved && !IsNear(Input.Pointer, place) || now.Target != under.Target)
            (since, timeToSee) = (surprise, TimeToSee);
        now.Screen?.MetAt ??= Now;
        // once for each screen: the search makes garbage, and a mouse moves many times in a frame
        under = now.Screen != under.Screen && IsCurtain(now.Screen) ? default : now;
    }

    /// <summary>He follows with his eyes what a list brings that he has set in motion, and means that with his next click.</summary>
    public void MoveList() => (listMoved, lastPress) = (Now, double.NegativeInfinity);

    /// <summary>Answers whether a press is meant for what it hits.</summary>
    /// <param name="isSecond">It follows another one on the same thing, or on what has brought this.</param>
    public bool Takes(Node? hit, Vector2 pointer, out bool isSecond)
    {
        var aim = Aim.At(hit);
        var (isMeant, isKnown) = (IsMeant(aim, pointer), IsKnown(aim));
        isSecond =
            Pause(pointer) < Input.DoubleClickTime && (isKnown ? !isBrought : since > lastPress && !aim.IsLike(last));
        isBrought = isSecond && !isKnown;
        if (isMeant)
            last = aim;
        (place, lastPress, listMoved) = (pointer, Now, double.NegativeInfinity);
        return isMeant;
    }

    /// <summary>The same of a press to come, also elsewhere than where the pointer rests.</summary>
    public bool IsMeant(Node? hit, Vector2 pointer) => IsMeant(Aim.At(hit), pointer);

    bool IsMeant(Aim aim, Vector2 pointer)
    {
        var (came, toSee) = IsNear(pointer, Input.Pointer) ? (since, timeToSee) : (surprise, TimeToSee);
        return IsKnown(aim) || Now - came >= Wait(aim, Pause(pointer), toSee);
    }

    /// <summary>Seconds from when it came.</summary>
    float Wait(Aim aim, double pause, float toSee)
    {
        if (aim.IsAtOnce)
            return pause < TimeToSee ? TimeToSee : 0;
        // who closes page after page looks for the next one's button, but nobody for the next price
        var isOn = aim.IsPrice ? pause < TimeToStop : pause < TimeToSee && !aim.IsLike(last);
        return !isOn ? toSee
            : aim.IsPrice && last.IsPrice && aim.Screen == last.Screen ? TimeToStopPaying
            : TimeToStop;
    }

    double Pause(Vector2 pointer) => IsNear(pointer, place) ? Now - lastPress : double.PositiveInfinity;

    static bool IsNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < SamePlace;

    /// <summary>Lists are filled anew after each click, so one of their buttons is as good as the other.</summary>
    bool IsKnown(Aim aim) =>
        aim.Target == last.Target || aim.Screen == last.Screen && (aim.IsLike(last) || aim.IsAtOnce);

    /// <summary>It shows nothing new, but what it rises from may be.</summary>
    static bool IsCurtain([NotNullWhen(false)] Node? screen) => screen?.Below<IClick>().Any() != true;

    /// <summary>What a press would reach: the thing that answers it, and the screen on which that lies.</summary>
    readonly record struct Aim(Node? Target, Node? Screen)
    {
        public bool IsAtOnce => Target?.Above<IAtOnce>() != null;
        public bool IsPrice => Target?.Get<ISpends>() != null;

        public static Aim At(Node? hit)
        {
            var screen = hit;
            while (screen != null && screen.Get<IScreen>() == null)
                screen = screen.Parent;
            return new(InputState.Handler<IClick>(hit) ?? InputState.Handler<IPress>(hit), screen);
        }

        public bool IsLike(Aim other) => Target?.Name == other.Target?.Name;
    }
}
