/*
 * Fills the developers' page and holds the two components that go with it. Opening the page
 * activates debug mode, shows the ads and save exchange tools whose features are present, and
 * builds the game's own panel if a template is configured. That panel derives from
 * DebugModeController and gets its data through Inject. DebugConsole stands apart: it listens to
 * the log from its creation to its destruction.
 */
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.SaveExchange;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.DebugMode;

/// <summary>The developers' page. Who opens it switches debug mode on.</summary>
public sealed class DebugModeFragment : CoreFragment
{
    readonly Node parentObject = null!;
    readonly Node adsObject = null!;
    readonly Node saveExchangeObject = null!;
    readonly Toggle consoleSwitch = null!;

    public override CoreFragmentKind Kind => CoreFragmentKind.DebugMode;

    protected override void Created()
    {
        var features = VNGC.Features;
        if (features.DebugMode() is not { } debugMode)
            return;
        debugMode.ActivateDebugMode();
        adsObject.Active = features.Ads() != null;
        saveExchangeObject.Active = features.SaveExchange() != null;
        // Set before the handler is attached, so that showing the stored choice does not write it
        // back.
        consoleSwitch.SetQuietly(debugMode.DebugConsoleEnabled);
        consoleSwitch.Changed += on => debugMode.DebugConsoleEnabled = on;
        if (debugMode.DebugModePanel is not { } template)
            return;
        parentObject.Active = true;
        var panel = Templates.Build<DebugModeController>(template, parentObject);
        // The data is null when there is no core feature or no game adapter, so panels must cope
        // with that.
        panel.Inject(features.CoreDefaults()?.GameAdapter?.GetDebugModeData());
    }
}

/// <summary>The base of the game's own tools on the developers' page.</summary>
public abstract class DebugModeController : Component
{
    public abstract void Inject(IReadOnlyDictionary<string, object>? debugModeData);
}

/// <summary>Shows the last lines of the log over everything else.</summary>
public sealed class DebugConsole : Component
{
    const int MostLines = 12;

    readonly Queue<string> lines = [];
    readonly Label text = null!;

    protected override void Created() => Log.Written += Show;

    /// <summary>
    /// Without this the log would go on calling a console that was destroyed when the mode was
    /// switched off.
    /// </summary>
    protected override void Destroyed() => Log.Written -= Show;

    void Show(LogLine line)
    {
        // Only the first line of an entry is kept, without bold tags: "<b>Ads</b> failed" followed
        // by a stack trace becomes "Ads failed".
        lines.Enqueue(line.ToString().Split('\n')[0].Replace("<b>", "").Replace("</b>", ""));
        // One line comes in at a time, so dropping one is enough: the 13th pushes out the oldest.
        if (lines.Count > MostLines)
            lines.Dequeue();
        text.Text = string.Join('\n', lines);
    }
}
