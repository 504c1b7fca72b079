using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// Lets the C library of Linux give large blocks back when they are freed. By itself it keeps those of baked pictures,
/// in a heap for each thread that ever baked one.
/// </summary>
static partial class NativeHeap
{
    const int MapThreshold = -3;
    const int MostArenas = -8;

    public static void KeepSmall()
    {
        if (!NativeLibrary.TryLoad("libc.so.6", out _))
            return;
        SetOption(MapThreshold, 512 << 10);
        SetOption(MostArenas, 2);
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
