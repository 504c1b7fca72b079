using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Localization;

/// <summary>
/// Keeps a label in the player's language, until code gives the label another text. Templates add it with
/// key="OPEN" and, if need be, modificator="ToUpper".
/// </summary>
public sealed class LocalizationController : Component
{
    string baseText = "";
    string[] data = [];
    Modificator modificator;
    string shown = "";

    /// <summary>Lets templates name texts, and the checker find what is wrong with them.</summary>
    public static void Register()
    {
        Check.Add("texts", StringTables.CheckAll);
        Values.Add(key =>
            !Check.Running || key.Length == 0 || VNGC.Localization.HasTranslation(key)
                ? new LocalizeKey(key)
                : throw new FlawException(Unknown(key), new LocalizeKey(key))
        );
        Templates.Attribute(
            "key",
            (node, key) =>
            {
                var label = LabelOf(node);
                label.Localize(key, label.Node.Get<LocalizationController>()?.modificator ?? default);
                Known(key);
            }
        );
        Templates.Attribute(
            "modificator",
            (node, value) =>
            {
                var controller = Of(LabelOf(node).Node);
                controller.modificator = Values.Read<Modificator>(value);
                controller.UpdateText();
            }
        );
    }

    static string Known(string key) =>
        VNGC.Localization.HasTranslation(key) ? key : throw new FormatException(Unknown(key));

    static string Unknown(string key) => $"there is no text \"{key}\"";

    internal static LocalizationController Of(Node node) =>
        node.Get<LocalizationController>() ?? node.Add<LocalizationController>();

    internal void Set(string key, Modificator modificator, string[] data)
    {
        (baseText, this.modificator, this.data) = (key, modificator, data);
        Node.Need<Label>().Text = shown = Text();
    }

    protected override void Created() => LocalizationFeature.OnLocalizeEvent += UpdateText;

    protected override void Enabled() => UpdateText();

    protected override void Destroyed() => LocalizationFeature.OnLocalizeEvent -= UpdateText;

    /// <summary>A used template, such as a button, has its label further down.</summary>
    static Label LabelOf(Node node) =>
        node.Get<Label>()
        ?? node.Below<Label>(true).FirstOrDefault()
        ?? throw new FormatException("only a label has a text");

    void UpdateText()
    {
        if (baseText.Length > 0 && Node.Get<Label>() is { } label && label.Text == shown)
            label.Text = shown = Text();
    }

    string Text() => VNGC.Localization.Get(baseText, data, modificator);
}

public static class LabelExtensions
{
    /// <summary>Shows a text that follows the player's language.</summary>
    /// <param name="data">Stands in place of {0}, {1}, …</param>
    public static void Localize(
        this Label label,
        string key,
        Modificator modificator = Modificator.DontModify,
        params string[] data
    ) => LocalizationController.Of(label.Node).Set(key, modificator, data);
}
