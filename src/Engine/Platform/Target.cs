using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Vendral.Engine;

/// <summary>What the pictures of a window are drawn on, and how they get to the screen.</summary>
abstract unsafe class Target(SDL_Window* window) : IDisposable
{
    protected readonly SDL_Window* Window = window;

    public SKSurface? Surface { get; protected set; }

    public virtual GRContext? Card => null;

    public virtual (string Type, string Version) Graphics => ("Software", "");

    /// <summary>Makes a surface for the window's present size.</summary>
    public abstract void Resize(int width, int height);

    public abstract void Show();

    public virtual void Dispose() => Surface?.Dispose();
}

/// <summary>Draws by OpenGL.</summary>
sealed unsafe class CardTarget : Target
{
    const uint Rgba8 = 0x8058;
    const uint VersionName = 0x1F02;

    /// <summary>Pictures in between are kept up to so many times the window's size; left alone they pile up to 256 MB.</summary>
    const long SpareWindows = 6;

    readonly SDL_GLContextState* gl;
    readonly GRContext card;
    GRBackendRenderTarget? frame;

    CardTarget(SDL_Window* window, SDL_GLContextState* gl, GRContext card)
        : base(window)
    {
        this.gl = gl;
        this.card = card;
    }

    public override GRContext Card => card;

    public override (string, string) Graphics
    {
        get
        {
            var read = (delegate* unmanaged<uint, nint>)SDL_GL_GetProcAddress("glGetString");
            return ("OpenGL", read == null ? "" : Marshal.PtrToStringUTF8(read(VersionName)) ?? "");
        }
    }

    /// <summary>Null where the computer has no OpenGL that is new enough.</summary>
    public static CardTarget? Open(SDL_Window* window)
    {
        var gl = SDL_GL_CreateContext(window);
        if (gl == null)
            return null;
        SDL_GL_SetSwapInterval(1);
        // the plain look-up answers addresses for names of EGL that crash when called
        using var calls = GRGlInterface.Create(name =>
            name.StartsWith("egl") ? SDL_EGL_GetProcAddress(name) : SDL_GL_GetProcAddress(name)
        );
        if (calls != null && GRContext.CreateGl(calls) is { } card)
            return new(window, gl, card);
        SDL_GL_DestroyContext(gl);
        return null;
    }

    public override void Resize(int width, int height)
    {
        Surface?.Dispose();
        frame?.Dispose();
        card.SetResourceCacheLimit(SpareWindows * width * height * sizeof(uint));
        frame = new(width, height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        Surface = SKSurface.Create(card, frame, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    public override void Show()
    {
        card.Flush();
        SDL_GL_SwapWindow(Window);
    }

    public override void Dispose()
    {
        base.Dispose();
        frame?.Dispose();
        card.Dispose();
        SDL_GL_DestroyContext(gl);
    }
}

/// <summary>Draws in memory, for computers without OpenGL: slow, but it works.</summary>
sealed unsafe class MemoryTarget : Target
{
    SKBitmap? pixels;
    SDL_Surface* picture;

    public MemoryTarget(SDL_Window* window)
        : base(window)
    {
        if (SDL_GetWindowSurface(window) == null)
            throw new NoWindowException($"Without OpenGL the system shows no pictures in a window ({SDL_GetError()}).");
    }

    public override void Resize(int width, int height)
    {
        Free();
        pixels = new(new(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        Surface = SKSurface.Create(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        picture = SDL_CreateSurfaceFrom(
            width,
            height,
            SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888,
            pixels.GetPixels(),
            pixels.RowBytes
        );
    }

    public override void Show()
    {
        var screen = SDL_GetWindowSurface(Window);
        if (screen == null)
            return;
        SDL_BlitSurface(picture, null, screen, null);
        SDL_UpdateWindowSurface(Window);
    }

    public override void Dispose() => Free();

    void Free()
    {
        base.Dispose();
        SDL_DestroySurface(picture);
        picture = null;
        pixels?.Dispose();
    }
}
