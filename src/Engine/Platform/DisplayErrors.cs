using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// By itself the library of Linux displays ends the program at the first request that fails, and a computer whose OpenGL
/// lacks its driver fails at the first one for that. So the window gets to hear of it, and draws without.
/// </summary>
static unsafe partial class DisplayErrors
{
    const string Library = "libX11.so.6";

    public static void Outlive()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _))
            SetHandler(&Tell);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Tell(nint display, Failure* failure)
    {
        Console.Error.WriteLine(
            $"The display refused request {failure->Request}.{failure->Detail} with error {failure->Code}."
        );
        return 0;
    }

    [LibraryImport(Library, EntryPoint = "XSetErrorHandler")]
    private static partial nint SetHandler(delegate* unmanaged[Cdecl]<nint, Failure*, int> handler);

    /// <summary>As the library lays it out, but for what nobody reads here.</summary>
    [StructLayout(LayoutKind.Explicit)]
    readonly struct Failure
    {
        [FieldOffset(32)]
        public readonly byte Code;

        [FieldOffset(33)]
        public readonly byte Request;

        [FieldOffset(34)]
        public readonly byte Detail;
    }
}
