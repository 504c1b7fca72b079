using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// Lets the C library of Linux give large blocks back when they are freed. By itself it keeps those of baked pictures,
/// in a heap for each thread that ever baked one. What a frame takes and frees stays, though: given back to the system
/// and asked for again 60 times a second, it would cost more than the frame.
/// </summary>
public static partial class NativeHeap
{
    const int TrimThreshold = -1;
    const int MapThreshold = -3;
    const int MostArenas = -8;

    internal static void KeepSmall()
    {
        if (!IsThere)
            return;
        // just above what one batch of quads takes and frees
        SetOption(MapThreshold, 192 << 10);
        // setting the one above ends the library's own adjusting of this one, which would stay at 128 KB. A software
        // driver takes some 30 KB for each batch of a picture, and a full page has 500
        SetOption(TrimThreshold, 32 << 20);
        SetOption(MostArenas, 2);
    }

    /// <summary>Gives back the gaps between small blocks, too. Takes some milliseconds.</summary>
    public static void Trim()
    {
        if (IsThere)
            Trim(0);
    }

    /// <summary>Another library may go by this name, for programs that expect it, and lack these calls.</summary>
    static bool IsThere =>
        NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, "mallopt", out _);

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
