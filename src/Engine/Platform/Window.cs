using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vendral.Engine;

/// <summary>The program cannot show anything here; the message says why in words for its user.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>
/// The program's window. A curtain hangs in it as soon as it is made; then it runs a game in real time, feeds it with
/// what the user does and shows its pictures.
/// </summary>
public sealed unsafe class Window : IDisposable
{
    const int Width = 1280;
    const int Height = 720;

    readonly SDL_Window* window;
    readonly Target target;
    bool hasSteadyRate;
    bool hidden;

    /// <summary>Set by another thread when the system or a console asks the program to end.</summary>
    volatile bool leaving;
    readonly ManualResetEventSlim left = new();

    /// <summary>Something happened to the window that only a new picture puts right.</summary>
    bool stale;

    public Window(string title)
    {
        // the system takes as long for a window as this does
        KnownKinds.FindAhead();
        NativeHeap.KeepSmall();
        DisplayErrors.Outlive();
        // before anything else: the game itself shows text that is being composed
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        SDL_SetAppMetadata(title, Device.Version, title.ToLowerInvariant());
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoWindowException($"No display was found to open a window on ({SDL_GetError()}).");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        window = Open(title, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (window != null && CardTarget.Open(window) is { } card)
            target = card;
        else
        {
            Log.Warn("Window", $"No usable OpenGL, so the game draws slowly: {SDL_GetError()}");
            SDL_DestroyWindow(window);
            window = Open(title, default);
            if (window == null)
                throw new NoWindowException($"The system opens no window ({SDL_GetError()}).");
            target = new MemoryTarget(window);
        }
        SessionEnd.Watch(window);
        ReadRate();
        Resize();
        Curtain.Draw(target.Surface!.Canvas, target.Surface.Canvas.DeviceClipBounds.Size);
        target.Show();
    }

    /// <summary>A picture of the game has gone to the screen.</summary>
    public event Action? Drawn;

    /// <summary>Runs a game until the user leaves it; again from its start when it asks for that.</summary>
    /// <param name="setUp">Called again for a game that begins anew.</param>
    public void Run(Func<Setup> setUp, Action start)
    {
        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
        using var closed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
        for (var again = true; again; )
        {
            using var game = new Context(setUp());
            var device = game.Part<DeviceState>();
            Show(game);
            Mixer.Open();
            Loop.UseBootClock(BootClock.Read);
            (Loop.Boot, Loop.Computer) = (BootClock.ReadBoot(), BootClock.ReadComputer());
            start();
            Run(device);
            again = device.Restarting;
        }
        left.Set();
    }

    /// <summary>Shows the user a message and waits until it was read.</summary>
    public void Tell(string message)
    {
        Console.Error.WriteLine(message);
        SDL_ShowSimpleMessageBox(
            SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING,
            SDL_GetWindowTitle(window)!,
            message,
            window
        );
    }

    public void Dispose()
    {
        target.Dispose();
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    /// <summary>Smaller where the screen is, or its edges would lie out of reach.</summary>
    static SDL_Window* Open(string title, SDL_WindowFlags way)
    {
        SDL_Rect room;
        var (width, height) = SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room)
            ? (Math.Min(Width, room.w), Math.Min(Height, room.h))
            : (Width, Height);
        return SDL_CreateWindow(
            title,
            width,
            height,
            way | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
        );
    }

    /// <summary>Takes a game; who runs it also says when to <see cref="Draw"/>.</summary>
    internal void Show(Context game)
    {
        var device = game.Part<DeviceState>();
        game.Part<Pages>().Card = target.Card;
        device.HasWindow = true;
        device.Graphics = target.Graphics;
        (device.Language, device.Region) = Locale();
        device.Open = address => SDL_OpenURL(address.AbsoluteUri);
        device.Icon = SetIcon;
        device.SetFullScreen = isFull => SDL_SetWindowFullscreen(window, isFull);
        // the game before a restart may have left it so
        device.IsFullScreen = (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        Input.UseClipboard(() => SDL_GetClipboardText(), text => SDL_SetClipboardText(text ?? ""));
        Input.FocusChanged += _ => Type();
        Fit();
    }

    void Run(DeviceState device)
    {
        var time = Stopwatch.StartNew();
        while (!device.Ending)
        {
            SDL_Event e;
            while (SDL_PollEvent(&e))
                Take(e);
            if (leaving)
                Device.Quit();
            if (hidden)
            {
                SDL_WaitEventTimeout(null, 500);
                time.Restart();
                continue;
            }
            var elapsed = (float)time.Elapsed.TotalSeconds;
            time.Restart();
            // until the game has anything to show, the curtain hangs
            if (Loop.Advance(Even(elapsed)) > 0 || stale && Loop.Count > 0)
                Draw();
            else
                SDL_DelayNS((ulong)(Loop.UntilNextFrame * 1e9));
        }
    }

    /// <summary>The game saves first; whoever presses Ctrl+C twice does not want to wait for that.</summary>
    void Leave(PosixSignalContext signal)
    {
        signal.Cancel = !leaving || signal.Signal != PosixSignal.SIGINT;
        leaving = true;
        // whose console was closed is ended by Windows as soon as this returns
        if (OperatingSystem.IsWindows() && signal.Signal == PosixSignal.SIGHUP)
            left.Wait(TimeSpan.FromSeconds(4));
    }

    /// <summary>
    /// A screen that shows 60 pictures a second gets exactly one step for each, though the clock wavers round that.
    /// </summary>
    float Even(float elapsed)
    {
        var steps = MathF.Round(elapsed / Loop.Step);
        return hasSteadyRate && steps > 0 && Math.Abs(elapsed / Loop.Step - steps) < .25f ? steps * Loop.Step : elapsed;
    }

    internal void Draw()
    {
        stale = false;
        if (target.Surface is not { } surface)
            return;
        Painter.Draw(surface.Canvas, false);
        target.Show();
        Drawn?.Invoke();
    }

    void Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                Device.Leave();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resize();
                Fit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                ReadRate();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // which says no more of a window that it minimises or whose workspace it leaves
                Device.TurnAway(mayBeUnseen: SDL_GetCurrentVideoDriver() == "wayland");
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Device.TurnBack();
                break;
            // the button was let go where nobody told this window
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER when Input.AnyHeld && !IsButtonDown():
                Input.Feed(new InputEvent.Lost());
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                stale = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                hidden = true;
                Input.Feed(new InputEvent.Lost());
                Loop.Pause();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                hidden = false;
                Loop.Resume();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.key == SDL_Keycode.SDLK_F11 && !e.key.repeat:
                Device.FullScreen = !Device.FullScreen;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                Context
                    .Current.Part<DeviceState>()
                    .TellFullScreen(e.Type == SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN);
                break;
            default:
                if (WindowInput.Read(e, SDL_GetWindowPixelDensity(window)) is { } input)
                    Input.Feed(input);
                break;
        }
    }

    static bool IsButtonDown()
    {
        float x,
            y;
        return (SDL_GetGlobalMouseState(&x, &y) & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;
    }

    void ReadRate()
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        hasSteadyRate = target.Card != null && mode != null && Math.Abs(mode->refresh_rate - 60) < 1;
    }

    void Resize()
    {
        int width,
            height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        target.Resize(Math.Max(1, width), Math.Max(1, height));
        stale = true;
    }

    void Fit()
    {
        var size = target.Surface!.Canvas.DeviceClipBounds;
        Screen.Fit(size.Width, size.Height);
    }

    /// <summary>The system's own ways of writing are on only while a text field has the focus.</summary>
    void Type()
    {
        if (Input.Focus?.Get<ITyping>() is not { } typing)
        {
            SDL_StopTextInput(window);
            return;
        }
        var density = SDL_GetWindowPixelDensity(window);
        var (a, b) = (Screen.InWindow(typing.Caret.Low) / density, Screen.InWindow(typing.Caret.High) / density);
        var area = new SDL_Rect
        {
            x = (int)a.X,
            y = (int)b.Y,
            w = (int)(b.X - a.X),
            h = (int)(a.Y - b.Y),
        };
        SDL_SetTextInputArea(window, &area, 0);
        SDL_StartTextInput(window);
    }

    void SetIcon(Sprite sprite)
    {
        using var pixels = sprite.Copy();
        var icon = SDL_CreateSurfaceFrom(
            pixels.Width,
            pixels.Height,
            SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888,
            pixels.GetPixels(),
            pixels.RowBytes
        );
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    static (string Language, string Region) Locale()
    {
        using var all = SDL_GetPreferredLocales();
        if (all is not { Count: > 0 })
            return ("en", "");
        return (
            Marshal.PtrToStringUTF8((nint)all[0].language) ?? "en",
            Marshal.PtrToStringUTF8((nint)all[0].country) ?? ""
        );
    }
}
