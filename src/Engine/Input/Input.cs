namespace Vendral.Engine;

/// <summary>Brings pointer, wheel, keys and typed text to the right object, in the first step of a frame.</summary>
public static class Input
{
    /// <summary>Seconds within which two clicks are a double one, as on desktops.</summary>
    public const float DoubleClickTime = .5f;

    static InputState State => Context.Current.Part<InputState>();

    /// <summary>Where the pointer is, in virtual pixels.</summary>
    public static Vector2 Pointer => State.Pointer;

    /// <summary>The pointer is pressed somewhere.</summary>
    public static bool AnyHeld => State.IsHeld;

    /// <summary>
    /// The click that is being answered is the second one of a double click, or a further one in a row: whoever makes those by
    /// habit does not want to take the first one back.
    /// </summary>
    public static bool IsSecondClick => State.IsSecondClick;

    /// <summary>Seconds since the pointer or a key went down or up; 0 while the pointer is pressed.</summary>
    public static double Rest => AnyHeld ? 0 : Loop.Real.Now - State.LastTouch;

    /// <summary>Seconds since the pointer was moved, and not only trembled under a hand or on a table that shines.</summary>
    public static double Stillness => Loop.Real.Now - State.LastMove;

    /// <summary>What the player sees now, as of this moment and not of the last frame.</summary>
    internal static Meaning Look()
    {
        State.Look();
        return State.Meaning;
    }

    /// <summary>A key is down, whoever takes it.</summary>
    public static bool AnyKeyHeld => State.HeldKeys.Count > 0;

    /// <summary>The object that gets keys and text.</summary>
    public static Node? Focus
    {
        get => State.Focus;
        set => State.SetFocus(value);
    }

    public static event Action<Node?> FocusChanged
    {
        add => State.FocusChanged += value;
        remove => State.FocusChanged -= value;
    }

    /// <summary>The pointer went down on something that answers presses or clicks.</summary>
    public static event Action<Node> NodePressed
    {
        add => State.NodePressed += value;
        remove => State.NodePressed -= value;
    }

    /// <summary>What the user copied, here or in another program.</summary>
    public static string? Clipboard
    {
        get => State.ReadClipboard();
        set => State.WriteClipboard(value);
    }

    /// <summary>The key went down in this frame, and nobody who types took it.</summary>
    public static bool Pressed(Key key) => State.Pressed.Contains(key);

    /// <summary>Hands over what the window or a test says; it is told to objects in the next frame.</summary>
    public static void Feed(InputEvent e) => State.Queue.Enqueue(e);

    /// <summary>Connects the system's clipboard; without it copied text stays in the game.</summary>
    public static void UseClipboard(Func<string?> read, Action<string?> write) =>
        (State.ReadClipboard, State.WriteClipboard) = (read, write);

    /// <summary>The topmost touchable graphic at a place, in virtual pixels.</summary>
    public static Graphic? Hit(Vector2 place) => HitTest.Find(place);
}

sealed class InputState
{
    const float DragFrom = 8;

    /// <summary>Up to this distance a pointer that moves still rests.</summary>
    const float Tremor = 2;

    string? copied;
    Node? hovered;
    Node? pressed;
    Node? clicked;
    Node? dragged;
    Vector2 start;
    Vector2 halt;
    bool dragging;
    bool isSecond;

    /// <summary>Something was clicked in this frame. What that brings covers it from the next one on.</summary>
    bool hasClicked;

    public InputState()
    {
        ReadClipboard = () => copied;
        WriteClipboard = text => copied = text;
        Loop.At(FrameStep.Input, Run);
    }

    public readonly Meaning Meaning = new();
    public readonly Queue<InputEvent> Queue = new();
    public readonly HashSet<Key> Pressed = [];
    public readonly HashSet<Key> HeldKeys = [];
    public Func<string?> ReadClipboard;
    public Action<string?> WriteClipboard;
    public Action<Node?>? FocusChanged;
    public Action<Node>? NodePressed;
    public Vector2 Pointer;
    public bool IsHeld;
    public bool IsSecondClick;
    public double LastTouch = double.NegativeInfinity;
    public double LastMove = double.NegativeInfinity;
    public Node? Focus;

    public void SetFocus(Node? node)
    {
        if (node == Focus)
            return;
        var old = Focus;
        Focus = node;
        Tell<IFocus>(old, t => t.Unfocused());
        if (Focus == node)
            Tell<IFocus>(node, t => t.Focused());
        FocusChanged?.Invoke(Focus);
    }

    /// <summary>Goes through the controls that the pointer could reach now.</summary>
    void FocusNext(int by)
    {
        if (TabOrder.Next(Focus, by) is { } next)
            SetFocus(next);
    }

    /// <summary>What the pointer held stays where it was last seen, and nothing is let go there.</summary>
    void Lose()
    {
        Pointer = new(-1000);
        Release();
        Move(Pointer);
    }

    void Run()
    {
        Pressed.Clear();
        hasClicked = false;
        if (Focus is { ActiveInTree: false } or { Gone: true })
            SetFocus(TabOrder.ListAround(Focus));
        Look();
        while (!hasClicked && Queue.TryDequeue(out var e))
            Take(e);
    }

    /// <summary>Who plays with the keys may have left the pointer outside the window.</summary>
    public void Look() =>
        Meaning.Look(
            (HitTest.Find(Pointer) ?? HitTest.Find(Screen.Size / 2))?.Node,
            isAwaited: IsHeld || Loop.Real.Now - LastTouch <= Input.DoubleClickTime
        );

    void Take(InputEvent e)
    {
        if (e is InputEvent.Pressed or InputEvent.Released or InputEvent.KeyDown or InputEvent.KeyUp)
            LastTouch = Loop.Real.Now;
        switch (e)
        {
            case InputEvent.Moved move:
                Move(move.Place);
                break;
            case InputEvent.Pressed press:
                Move(press.Place);
                Press();
                break;
            case InputEvent.Released release:
                Move(release.Place);
                Release();
                break;
            case InputEvent.Lost:
                Lose();
                break;
            case InputEvent.Wheeled wheel:
                Move(wheel.Place);
                Wheel(Handler<IWheel>(HitTest.Find(Pointer)?.Node), wheel.Steps);
                break;
            case InputEvent.KeyDown key:
                HeldKeys.Add(key.Key);
                Keyed(key);
                break;
            case InputEvent.KeyUp key:
                HeldKeys.Remove(key.Key);
                break;
            case InputEvent.Typed typed:
                Focus?.Get<ITyping>()?.Typed(typed.Text);
                break;
            case InputEvent.Composed composed:
                Focus?.Get<ITyping>()?.Composed(composed.Text);
                break;
        }
    }

    void Keyed(InputEvent.KeyDown key)
    {
        if (key.Key is Key.Escape or Key.Enter or Key.Space && !Meaning.IsSeen && Focus?.Get<ITyping>() == null)
            return;
        if (Focus is { Gone: false } focus && IsInReach(focus) && focus.Get<IFocus>()?.Keyed(key) == true)
        {
            hasClicked = focus.Get<ITyping>() == null;
            return;
        }
        if (key.Key == Key.Tab)
        {
            FocusNext(key.Shift ? -1 : 1);
            return;
        }
        Pressed.Add(key.Key);
        if (WheelSteps(key.Key) is { } steps)
            Wheel(ListOfFocus() ?? Handler<IWheel>(HitTest.Find(Pointer)?.Node), steps);
    }

    /// <summary>A button keeps the focus under what it opened, but must not be pressed through that.</summary>
    bool IsInReach(Node node)
    {
        if (node.Get<ITyping>() != null)
            return true;
        var hit = HitTest.Find(node.WorldRect.Centre)?.Node;
        while (hit != null && hit != node)
            hit = hit.Parent;
        return hit != null;
    }

    /// <summary>None where another screen covers it.</summary>
    Node? ListOfFocus() =>
        Handler<IWheel>(Focus) is { } list
        && (HitTest.Find(list.WorldRect.Centre)?.Node.Above<IScreen>() ?? list.Above<IScreen>())
            == list.Above<IScreen>()
            ? list
            : null;

    /// <summary>Arrows and page keys that nobody else takes move the list round the focus, or under the pointer.</summary>
    static Vector2? WheelSteps(Key key) =>
        key switch
        {
            Key.Up => new(0, 1),
            Key.Down => new(0, -1),
            Key.Left => new(-1, 0),
            Key.Right => new(1, 0),
            Key.PageUp => new(0, 5),
            Key.PageDown => new(0, -5),
            _ => null,
        };

    void Move(Vector2 place)
    {
        var delta = place - Pointer;
        Pointer = place;
        var (hasMoved, hit) = (Vector2.Distance(place, halt) >= Tremor, HitTest.Find(place)?.Node);
        if (hasMoved)
            (halt, LastMove) = (place, Loop.Real.Now);
        if (delta != default)
            Meaning.Point(hit, hasMoved);
        if (!dragging)
            Hover(Handler<IHover>(hit));
        if (!IsHeld || delta == default)
            return;
        if (!dragging && dragged != null && Vector2.Distance(place, start) >= DragFrom)
        {
            dragging = true;
            dragged = Taker<IDrag>(dragged, d => d.Takes(place - start)) ?? dragged;
            // a list that is pulled takes the click from the button in it
            if (clicked != dragged)
                clicked = null;
            if (hovered != dragged)
                Hover(null);
            Tell<IDrag>(dragged, d => d.Begin(At(place - start)));
        }
        if (dragging)
            Tell<IDrag>(dragged, d => d.Drag(At(delta)));
    }

    void Press()
    {
        if (IsHeld)
            return;
        (IsHeld, start) = (true, Pointer);
        var hit = HitTest.Find(Pointer)?.Node;
        dragged = Handler<IDrag>(hit);
        if (Meaning.Takes(hit, Pointer, out isSecond))
        {
            SetFocus(Handler<ITyping>(hit));
            pressed = Handler<IPress>(hit);
            clicked = Handler<IClick>(hit);
        }
        if ((clicked ?? pressed) is { } touched)
            NodePressed?.Invoke(touched);
        Tell<IPress>(pressed, p => p.Down(At(default)));
        // any list round it may get the drag, so all of them stop under the pointer
        for (var list = dragged; list != null; list = Handler<IDrag>(list.Parent))
            Tell<IDrag>(list, d => d.Ready(At(default)));
    }

    void Release()
    {
        if (!IsHeld)
            return;
        IsHeld = false;
        var (from, target, drag, was) = (pressed, clicked, dragged, dragging);
        (pressed, clicked, dragged, dragging) = (null, null, null, false);
        Tell<IPress>(from, p => p.Up(At(default)));
        if (was)
        {
            Meaning.MoveList();
            Tell<IDrag>(drag, d => d.End(At(default)));
        }
        if (target == null || Handler<IClick>(HitTest.Find(Pointer)?.Node) != target)
            return;
        (IsSecondClick, hasClicked) = (isSecond, true);
        Tell<IClick>(target, c => c.Click(At(default)));
        IsSecondClick = false;
    }

    void Hover(Node? node)
    {
        if (hovered == node)
            return;
        var old = hovered;
        hovered = node;
        Tell<IHover>(old, h => h.Leave());
        Tell<IHover>(node, h => h.Enter());
    }

    void Wheel(Node? node, Vector2 steps)
    {
        Meaning.MoveList();
        Tell<IWheel>(Taker<IWheel>(node, w => w.Takes(steps)) ?? node, w => w.Wheel(At(default), steps));
    }

    /// <summary>The nearest one upwards that moves in a direction: a row in a list leaves the list its own.</summary>
    static Node? Taker<T>(Node? node, Func<T, bool> takes)
        where T : class
    {
        while (node != null && !node.Components.Any(c => c is T handler && c.On && takes(handler)))
            node = Handler<T>(node.Parent);
        return node;
    }

    PointerEvent At(Vector2 delta) => new(Pointer, delta, start);

    internal static Node? Handler<T>(Node? node)
        where T : class
    {
        for (; node != null; node = node.Parent)
            foreach (var component in node.Components)
                if (component is T && component.On)
                    return node;
        return null;
    }

    /// <summary>All handlers of the object, in their order, even if one of them destroys it.</summary>
    static void Tell<T>(Node? node, Action<T> tell)
        where T : class
    {
        if (node == null || node.Gone)
            return;
        foreach (var component in node.Components.ToArray())
            if (component is T handler && component.On)
                component.Run(_ => tell(handler));
    }
}
