namespace Vendral.Engine;

public enum Key
{
    None,
    Escape,
    Enter,
    Tab,
    Space,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    A,
    C,
    D,
    F,
    P,
    Q,
    S,
    V,
    X,
    Z,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    F1,
    F2,
    F3,
    F4,
    F5,
    F11,
    F12,
}

/// <summary>What the window tells; places are virtual pixels, origin in the lower left corner.</summary>
public abstract record InputEvent
{
    public sealed record Moved(Vector2 Place) : InputEvent;

    public sealed record Pressed(Vector2 Place) : InputEvent;

    public sealed record Released(Vector2 Place) : InputEvent;

    /// <summary>The pointer is gone. Where it will be let go, or was, nobody tells.</summary>
    public sealed record Lost : InputEvent;

    /// <summary>Steps of the wheel, away from the user counts up.</summary>
    public sealed record Wheeled(Vector2 Place, Vector2 Steps) : InputEvent;

    public sealed record KeyDown(Key Key, bool Shift = false, bool Control = false) : InputEvent;

    public sealed record KeyUp(Key Key) : InputEvent;

    public sealed record Typed(string Text) : InputEvent;

    /// <summary>Text that is still being put together, shown but not yet part of the field.</summary>
    public sealed record Composed(string Text) : InputEvent;
}

/// <summary>A pointer over an object: where it is, how far it went since the last event and where it was pressed.</summary>
public sealed record PointerEvent(Vector2 Place, Vector2 Delta, Vector2 Start)
{
    /// <summary>The place in an object's own units, measured from its pivot.</summary>
    public Vector2 In(Node node) => node.ToLocal(Place);
}

/// <summary>
/// What a player takes for one screen: a canvas, or a page or a window on it. One that comes by itself is heard only once
/// he has had time to see it.
/// </summary>
public interface IScreen;

/// <summary>
/// Moves while it is played, so that what lies under the pointer changes all the time. Each press here is meant for what it
/// hits.
/// </summary>
public interface IAtOnce;

/// <summary>
/// A press here spends or gives up something. Also who clicks on slowly, where something else lay before, has to notice that
/// first.
/// </summary>
public interface ISpends;

public interface IPress
{
    void Down(PointerEvent e);
    void Up(PointerEvent e);
}

/// <summary>Pressed and released over the same object, without a drag of another one between.</summary>
public interface IClick
{
    void Click(PointerEvent e);
}

public interface IDrag
{
    /// <summary>Whether a drag that begins in this direction is its own; else whoever is above is asked.</summary>
    bool Takes(Vector2 direction) => true;

    /// <summary>The pointer went down and may begin to drag.</summary>
    void Ready(PointerEvent e);
    void Begin(PointerEvent e);
    void Drag(PointerEvent e);
    void End(PointerEvent e);
}

public interface IWheel
{
    /// <summary>Whether steps in this direction are its own; else whoever is above is asked first.</summary>
    bool Takes(Vector2 direction) => true;

    void Wheel(PointerEvent e, Vector2 steps);
}

public interface IHover
{
    void Enter();
    void Leave();
}

/// <summary>Gets all keys while it has the focus; the Tab key goes from one to the next.</summary>
public interface IFocus
{
    void Focused();
    void Unfocused();

    /// <summary>Answers whether the key had a meaning here, so that nobody else sees it.</summary>
    bool Keyed(InputEvent.KeyDown key);
}

/// <summary>Takes the focus when pressed, and with it all typed text.</summary>
public interface ITyping : IFocus
{
    /// <summary>Where the window of an input method belongs, in virtual pixels.</summary>
    Rect Caret { get; }

    void Typed(string text);
    void Composed(string text);
}
