using System.Globalization;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Debug;

/// <summary>One tool of a developers' panel. None knows of another.</summary>
public abstract class DebugControl : Component
{
    /// <summary>The name of the tool, which tells by its colour how the last press went.</summary>
    readonly Label caption = null!;

    protected static GameState State => DI.Need<GameState>();

    public static void InitAll(Node panel)
    {
        foreach (var control in panel.Below<DebugControl>(inactive: true).ToList())
            control.Init();
    }

    /// <summary>At each opening of its panel.</summary>
    protected virtual void Init() { }

    /// <param name="action">False where it could not be done.</param>
    protected void Try(Button button, Func<bool> action) =>
        button.Clicked += () =>
        {
            Receipt.WriteUnlimited(Node.Name);
            caption.Style = Styles.Text(action() ? "better" : "worse");
            DI.Need<ISaveManager>().ForceSave();
        };

    protected void Do(Button button, Action action) =>
        Try(
            button,
            () =>
            {
                action();
                return true;
            }
        );

    /// <summary>For what needs a whole number, which is not negative unless signs are allowed.</summary>
    protected void Try(Button button, Field input, Func<int, bool> action, NumberStyles signs = NumberStyles.None) =>
        Try(button, () => int.TryParse(input.Text.Trim(), signs, CultureInfo.InvariantCulture, out var n) && action(n));

    protected static void Offer(Choice dropdown, IEnumerable<string> options) =>
        dropdown.Options = [.. options.Select(text => new Choice.Option(text))];
}
