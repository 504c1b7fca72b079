/*
 * Tests that switching the debug state off silences ordinary log lines, while Logger.Exception
 * still writes to the crash file.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class LoggingTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_silenced_log_still_keeps_crash_reports()
    {
        var lines = new List<string>();
        Log.Written += line => lines.Add(line.ToString());
        var unit = new Node("unit", new Node("army"));

        Logger.Warning("VNGC", 5);
        DebugUtils.Error("Battle", "lost", unit);
        // From here on no line may reach the Written handler, not even that of the exception.
        DebugUtils.SetDebugState(false);
        Logger.Log("VNGC", "unheard");
        DebugUtils.LogMsg(this, "unheard");
        Logger.Exception("broken");

        Assert.Equal(["VNGC: 5", "<b>[Battle]</b>: lost (root/army/unit)"], lines);
        Assert.Contains("broken", Files.ReadText("crashes.log"));
        // This trace leaves out the root, which the log line above includes.
        Assert.Equal("army/unit", DebugUtils.GetSceneTrace(unit));
    }
}
