using System.Globalization;

namespace Vendral.Game.UI.Shared;

/// <summary>A label with the form in which it shows its values, as a record of another component.</summary>
public sealed class FormattedText
{
    readonly Label? textComponent;
    readonly string format = "{0}";

    public void FormatText(params object[] args) => SetText(string.Format(CultureInfo.InvariantCulture, format, args));

    public void SetText(string text) => textComponent?.Text = text;

    /// <summary>Each value with a blank behind it.</summary>
    public void SetText(object[] args) =>
        SetText(string.Concat(args.Select(value => FormattableString.Invariant($"{value} "))));

    public void SetTextColor(Colour color) => textComponent?.Colour = color;
}
