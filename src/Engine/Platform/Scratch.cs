using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// Cleared room for one step of making a picture or a sound, given back the moment it is disposed. A battle goes through
/// hundreds of megabytes of it: as arrays they would pile up until the collector comes, and that stops the game.
/// </summary>
sealed unsafe class Scratch<T>(int length) : IDisposable
    where T : unmanaged
{
    T* start = (T*)NativeMemory.AllocZeroed((nuint)length, (nuint)sizeof(T));

    public Span<T> Span => start == null ? default : new(start, length);

    public void Dispose()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
