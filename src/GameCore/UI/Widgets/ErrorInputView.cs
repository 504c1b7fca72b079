namespace Vendral.GameCore.UI.Widgets;

/// <summary>A field with a title, and a line that says what is wrong with its text.</summary>
public sealed class ErrorInputView : Component
{
    readonly Label title = null!;
    readonly Colour titleNormalColor = Colour.White;
    readonly Colour titleErrorColor = Colour.Parse("8D2109");
    readonly StateExtendedInputField inputField = null!;
    readonly Label errorText = null!;

    public Field Field => inputField;

    public bool IsError
    {
        get => inputField.IsOnError;
        set
        {
            inputField.IsOnError = value;
            title.Colour = value ? titleErrorColor : titleNormalColor;
            errorText.Node.Active = value;
        }
    }

    public string ErrorMessage
    {
        get => errorText.Text;
        set => errorText.Text = value;
    }

    /// <summary>Says what is wrong with the text.</summary>
    /// <param name="key">Of those words; null for nothing.</param>
    public void ShowError(string? key)
    {
        IsError = key != null;
        if (key != null)
            ErrorMessage = VNGC.Localization.Get(key);
    }

    protected override void Created() => IsError = IsError;
}
