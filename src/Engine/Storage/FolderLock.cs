using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Vendral.Engine;

/// <summary>
/// Keeps a folder for one program. Linux lets anybody delete a file that is held, and the next one to come would then
/// hold another file of the same name; Windows does not.
/// </summary>
static partial class FolderLock
{
    const int CloseOnExecute = 0x80000;
    const int AloneAndAtOnce = 2 | 4;
    const int WouldWait = 11;

    /// <summary>Throws while another program has it. Null where there are no such locks, as on some network disks.</summary>
    public static IDisposable? Take(string folder)
    {
        if (!OperatingSystem.IsLinux())
            return null;
        var handle = new SafeFileHandle(Open(folder, CloseOnExecute), ownsHandle: true);
        if (!handle.IsInvalid && Lock(handle, AloneAndAtOnce) == 0)
            return handle;
        var isTaken = !handle.IsInvalid && Marshal.GetLastPInvokeError() == WouldWait;
        handle.Dispose();
        return isTaken ? throw new IOException($"Another program has {folder}.") : null;
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "flock", SetLastError = true)]
    private static partial int Lock(SafeFileHandle file, int way);
}
