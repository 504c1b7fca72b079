using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Vendral.Engine;

/// <summary>
/// Windows sends a program with a window no signal when the user logs off or shuts the computer down. It tells the
/// window, and ends the program as soon as that has answered.
/// </summary>
static unsafe partial class SessionEnd
{
    const uint EndSession = 0x16;

    public static void Watch(SDL_Window* window)
    {
        if (!OperatingSystem.IsWindows())
            return;
        var properties = SDL3.SDL_GetWindowProperties(window);
        var handle = SDL3.SDL_GetPointerProperty(properties, SDL3.SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        SetWindowSubclass(handle, &Answer, 1, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    static nint Answer(nint window, uint message, nint isEnding, nint reason, nuint id, nint data)
    {
        if (message == EndSession && isEnding != 0 && Context.Exists)
            Device.Quit();
        return DefSubclassProc(window, message, isEnding, reason);
    }

    [LibraryImport("comctl32.dll")]
    private static partial int SetWindowSubclass(
        nint window,
        delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nuint, nint, nint> answer,
        nuint id,
        nint data
    );

    [LibraryImport("comctl32.dll")]
    private static partial nint DefSubclassProc(nint window, uint message, nint first, nint second);
}
