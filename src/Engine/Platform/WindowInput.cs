using SDL;

namespace Vendral.Engine;

/// <summary>Puts what the window says about pointer and keyboard into the game's words.</summary>
static class WindowInput
{
    static readonly Dictionary<SDL_Keycode, Key> keys = Enum.GetValues<Key>()
        .Where(k => k != Key.None)
        .Select(k => (Enum.Parse<SDL_Keycode>($"SDLK_{Name(k)}", true), k))
        .Append((SDL_Keycode.SDLK_KP_ENTER, Key.Enter))
        .ToDictionary();

    /// <summary>Places come in the window's own units, of which the density tells the pixels.</summary>
    public static InputEvent? Read(in SDL_Event e, float density)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                return new InputEvent.Moved(Place(e.motion.x, e.motion.y));
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !Input.AnyHeld:
                return new InputEvent.Moved(new(-1000, -1000));
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                return new InputEvent.Pressed(Place(e.button.x, e.button.y));
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                return new InputEvent.Released(Place(e.button.x, e.button.y));
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                var isSideways = (SDL3.SDL_GetModState() & SDL_Keymod.SDL_KMOD_SHIFT) != 0 && e.wheel.x == 0;
                return new InputEvent.Wheeled(
                    Place(e.wheel.mouse_x, e.wheel.mouse_y),
                    isSideways ? new(-e.wheel.y, 0) : new(e.wheel.x, e.wheel.y)
                );
            // two fingers that part are a wheel turned away from the user
            case SDL_EventType.SDL_EVENT_PINCH_UPDATE:
                return new InputEvent.Wheeled(Input.Pointer, new(0, (e.pinch.scale - 1) * 10));
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !e.key.repeat || Repeats(e.key.key):
                const SDL_Keymod command = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI;
                return keys.TryGetValue(e.key.key, out var down)
                    ? new InputEvent.KeyDown(
                        down,
                        (e.key.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0,
                        (e.key.mod & command) != 0
                    )
                    : null;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                return keys.TryGetValue(e.key.key, out var up) ? new InputEvent.KeyUp(up) : null;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                return new InputEvent.Typed(e.text.GetText() ?? "");
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                return new InputEvent.Composed(e.edit.GetText() ?? "");
            default:
                return null;
        }

        Vector2 Place(float x, float y) => Screen.FromWindow(new Vector2(x, y) * density);
    }

    /// <summary>A held key goes on writing or moving, but never presses a button twice.</summary>
    static bool Repeats(SDL_Keycode code) =>
        Input.Focus?.Get<ITyping>() != null || keys.GetValueOrDefault(code) is >= Key.Left and <= Key.PageDown;

    static string Name(Key key) =>
        key switch
        {
            Key.Enter => "RETURN",
            >= Key.Digit1 and <= Key.Digit8 => $"{key - Key.Digit1 + 1}",
            _ => $"{key}",
        };
}
