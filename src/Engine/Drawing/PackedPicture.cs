using System.IO.Compression;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// The pixels of a picture in a tenth of their room. To pack them takes a worker some milliseconds, to unpack them less
/// than a third of that; to bake a large panel anew would cost several frames.
/// </summary>
sealed unsafe class PackedPicture : IDisposable
{
    readonly SKImageInfo info;
    readonly Task<Scratch<byte>> packing;

    /// <param name="picture">Lies in memory, and is disposed when it is packed.</param>
    public PackedPicture(SKImage picture)
    {
        info = picture.Info;
        packing = Task.Run(() => Pack(picture));
    }

    public bool IsPacking => !packing.IsCompleted;

    /// <summary>Never for one that does not become smaller.</summary>
    public bool IsReady => packing.IsCompletedSuccessfully;

    public SKImage Unpack()
    {
        var packed = packing.Result.Span;
        using var pixels = new SKBitmap(info);
        fixed (byte* start = packed)
        {
            using var bytes = new UnmanagedMemoryStream(start, packed.Length);
            using var unpacked = new DeflateStream(bytes, CompressionMode.Decompress);
            unpacked.ReadExactly(pixels.GetPixelSpan());
        }
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    public void Dispose() =>
        packing.ContinueWith(done => done.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

    static Scratch<byte> Pack(SKImage picture)
    {
        using var taken = picture;
        using var pixels = picture.PeekPixels();
        using var room = new Scratch<byte>(pixels.BytesSize);
        fixed (byte* start = room.Span)
        {
            using var bytes = new UnmanagedMemoryStream(start, 0, room.Span.Length, FileAccess.Write);
            using (var packed = new DeflateStream(bytes, CompressionLevel.Fastest, leaveOpen: true))
                packed.Write(pixels.GetPixelSpan<byte>());
            var kept = new Scratch<byte>((int)bytes.Length);
            room.Span[..kept.Span.Length].CopyTo(kept.Span);
            return kept;
        }
    }
}
