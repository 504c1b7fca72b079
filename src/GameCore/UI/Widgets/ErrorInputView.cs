namespace Vendral.GameCore.UI.Widgets;

/// <summary>A field with a line that says what is wrong with its text.</summary>
public sealed class ErrorInputView : Component
{
    readonly Field inputField = null!;
    readonly Label errorText = null!;

    public Field Field => inputField;

    StateExtender Look => inputField.Node.Get<StateExtender>()!;

    public bool IsError
    {
        get => Look.State == ActionState.Error;
        set
        {
            Look.State = value ? ActionState.Error : ActionState.Normal;
            errorText.Node.Active = value;
        }
    }

    public string ErrorMessage
    {
        get => errorText.Text;
        set => errorText.Text = value;
    }

    protected override void Created() => IsError = IsError;
}
