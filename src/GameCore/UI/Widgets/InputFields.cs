namespace Vendral.GameCore.UI.Widgets;

/// <summary>A field that tells Enter apart from other ends of the typing.</summary>
public class SubmitableInputField : Field
{
    /// <summary>For those who hear that the typing has ended.</summary>
    public bool IsSubmitNow => Submitting;
}

/// <summary>A field that looks empty, filled, active or wrong. Without a style for a look it keeps its first.</summary>
public sealed class StateExtendedInputField : SubmitableInputField
{
    readonly Style? filledFieldStyle;
    readonly Style? activeFieldStyle;
    readonly Style? errorFieldStyle;
    readonly Colour hintTextColor = Colour.Parse("ACB6B3");
    readonly Colour errorHintTextColor = Colour.Parse("8D2109");
    Style? emptyFieldStyle;

    public bool IsOnError
    {
        get;
        set
        {
            field = value;
            UpdateVisualState();
        }
    }

    public void UpdateVisualState()
    {
        var ground = Node.Need<Panel>();
        emptyFieldStyle ??= ground.Style;
        var style =
            IsOnError ? errorFieldStyle
            : HasFocus ? activeFieldStyle
            : Text.Length > 0 ? filledFieldStyle
            : null;
        ground.Style = style ?? emptyFieldStyle;
        Hint?.Colour = IsOnError ? errorHintTextColor : hintTextColor;
    }

    protected override void Created()
    {
        base.Created();
        Changed += _ => UpdateVisualState();
    }

    protected override void Show(ControlState state, bool instant)
    {
        base.Show(state, instant);
        UpdateVisualState();
    }
}

/// <summary>A button that lets the player type into a field.</summary>
public sealed class InputFieldButton : Component
{
    readonly Button button = null!;
    readonly Field inputField = null!;

    public void Activate() => Input.Focus = inputField.Node;

    protected override void Created() => button.Clicked += Activate;
}
