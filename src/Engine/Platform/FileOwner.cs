using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>What Linux knows of a file and .NET does not tell: whose it is, and whether reading it would ever end.</summary>
static partial class FileOwner
{
    const int FromHere = -100;
    const uint TypeAndOwner = 0x19;
    const int TypeMask = 0xF000;
    const int Pipe = 0x1000;
    const int Socket = 0xC000;
    const int Ordinary = 0x8000;

    /// <summary>Who opens a pipe waits until somebody writes into it.</summary>
    public static bool IsPipe(string path) => (Look(path)?.Mode & TypeMask) is Pipe or Socket;

    /// <summary>Neither a pipe nor a device, where the system tells.</summary>
    public static bool IsOrdinary(string path) => Look(path) is not { } file || (file.Mode & TypeMask) == Ordinary;

    /// <summary>The name of the other user whose file it is; null for one's own.</summary>
    public static string? Stranger(string path)
    {
        if (Look(path) is not { User: var user } || user == OwnId())
            return null;
        var entry = FindUser(user);
        return entry == 0 ? $"{user}" : Marshal.PtrToStringUTF8(Marshal.ReadIntPtr(entry));
    }

    /// <summary>
    /// What an administrator's game writes in a player's folder stays the player's, or his own next start could not read it.
    /// </summary>
    public static void GiveToFolder(string path)
    {
        if (
            OperatingSystem.IsLinux()
            && Environment.IsPrivilegedProcess
            && Path.GetDirectoryName(path) is { } folder
            && Look(folder) is { } above
        )
            _ = ChangeOwner(path, above.User, above.Group);
    }

    static Status? Look(string path) =>
        OperatingSystem.IsLinux() && ReadStatus(FromHere, path, 0, TypeAndOwner, out var status) == 0 ? status : null;

    [LibraryImport("libc", EntryPoint = "statx", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ReadStatus(int folder, string path, int flags, uint mask, out Status status);

    [LibraryImport("libc", EntryPoint = "lchown", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ChangeOwner(string path, uint user, uint group);

    [LibraryImport("libc", EntryPoint = "geteuid")]
    private static partial uint OwnId();

    /// <summary>Answers where the user's entry lies, which begins with his name.</summary>
    [LibraryImport("libc", EntryPoint = "getpwuid")]
    private static partial nint FindUser(uint user);

    [StructLayout(LayoutKind.Explicit, Size = 256)]
    readonly struct Status
    {
        [FieldOffset(20)]
        public readonly uint User;

        [FieldOffset(24)]
        public readonly uint Group;

        [FieldOffset(28)]
        public readonly ushort Mode;
    }
}
