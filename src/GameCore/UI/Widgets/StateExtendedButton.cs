namespace Vendral.GameCore.UI.Widgets;

/// <summary>
/// A button that shows how its request goes, with the looks of the extender on its object. Where a state has an icon,
/// it takes the place of the text.
/// </summary>
public sealed class StateExtendedButton : Button
{
    readonly Label? targetText;
    readonly Image? targetImage;
    readonly bool textAlwaysShow;
    readonly bool imageAlwaysShow;

    ActionState Request
    {
        get;
        set
        {
            field = value;
            Refresh(instant: true);
        }
    }

    public bool IsLoading
    {
        get => Request == ActionState.Loading;
        set => Request = Request.With(ActionState.Loading, value);
    }

    public bool IsOnSuccess
    {
        get => Request == ActionState.Success;
        set => Request = Request.With(ActionState.Success, value);
    }

    public bool IsOnError
    {
        get => Request == ActionState.Error;
        set => Request = Request.With(ActionState.Error, value);
    }

    protected override void Show(ControlState state, bool instant)
    {
        base.Show(state, instant);
        Node.Need<SimpleGraphicsStateExtender>().State =
            Request == ActionState.Normal && state == ControlState.Disabled ? ActionState.Disabled : Request;
        var hasIcon = targetImage?.Sprite != null;
        targetText?.Node.Active = !hasIcon || textAlwaysShow;
        targetImage?.Node.Active = hasIcon || imageAlwaysShow;
    }
}
