using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Shared;

/// <summary>
/// A label with a text of its own, key="…", into which screens put values. All that it shows by a key follows the
/// player's language.
/// </summary>
public sealed class UIText : Label
{
    readonly LocalizeKey key = new();
    readonly Modificator modificator;

    /// <summary>Off: it stays empty until it is given something, for texts that say nothing without a value.</summary>
    readonly bool localizeOnAwake = true;

    readonly Subject<string> valueChanged = new();

    public LocalizeKey LocalizeKey => key;

    /// <summary>Each text that it is given.</summary>
    public Observable<string> onValueChanged => valueChanged;

    public override string Text
    {
        get => base.Text;
        set
        {
            base.Text = value;
            valueChanged.OnNext(base.Text);
        }
    }

    public void SetCustomText(string customText) => Text = customText;

    /// <summary>Its own text with values in place of {0}, {1}, …</summary>
    public void SetText(params string[] param) => SetLocalizeKey(null, param);

    /// <summary>Another text, or its own without a key. With neither it shows the first value as it is.</summary>
    public void SetLocalizeKey(string? key, params string[] data)
    {
        if (string.IsNullOrEmpty(key))
            key = LocalizeKey;
        if (!string.IsNullOrEmpty(key))
            this.Localize(key, modificator, data);
        else if (data.Length > 0)
            SetCustomText(data[0]);
    }

    protected override void Created()
    {
        // it may have been filled before its screen was ever shown
        if (localizeOnAwake && Text.Length == 0)
            SetText();
    }
}
