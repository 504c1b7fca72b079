using System.Runtime.InteropServices;

namespace Vendral.Desktop;

/// <summary>
/// Tells why the game cannot open its window to who has started it by a double click on Windows, and so sees no console.
/// </summary>
static class MessageWindow
{
    const uint ErrorInFront = 0x10 | 0x10000;

    public static void Show(string message)
    {
        if (OperatingSystem.IsWindows())
            MessageBox(0, message, "Vendral", ErrorInFront);
    }

    // none of the game's own libraries: they may be what is missing
    [DllImport("user32.dll", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
    static extern int MessageBox(nint owner, string text, string title, uint kind);
}
