using System.Runtime.InteropServices;

namespace Vendral.Desktop;

/// <summary>
/// On Windows a program with a window has no console. What a word such as "check" prints goes to the one it was typed in.
/// The game itself stays away from it: it would end, unsaved, with whoever closes that console.
/// </summary>
static class ParentConsole
{
    const int ParentProcess = -1;

    public static void Attach()
    {
        if (OperatingSystem.IsWindows())
            AttachConsole(ParentProcess);
    }

    [DllImport("kernel32.dll")]
    static extern bool AttachConsole(int process);
}
