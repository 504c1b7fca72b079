using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>Seconds since the computer started, sleep included.</summary>
static partial class BootClock
{
    /// <summary>Linux leaves the time asleep out of its usual clock, but not out of this one.</summary>
    const int BootTime = 7;

    public static double Read() =>
        OperatingSystem.IsLinux() && ReadClock(BootTime, out var time) == 0
            ? time.Seconds + time.Nanoseconds / 1e9
            : Environment.TickCount64 / 1000.0;

    /// <summary>Another one after each start of the computer; null where the system has none.</summary>
    public static string? ReadBoot() => ReadId("/proc/sys/kernel/random/boot_id");

    /// <summary>Another one on each computer. Its name alone may be the one that the system came with.</summary>
    public static string ReadComputer() => ReadId("/etc/machine-id") ?? Environment.MachineName;

    static string? ReadId(string file)
    {
        try
        {
            return OperatingSystem.IsLinux() ? File.ReadAllText(file).Trim() : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Time time);

    readonly record struct Time(nint Seconds, nint Nanoseconds);
}
