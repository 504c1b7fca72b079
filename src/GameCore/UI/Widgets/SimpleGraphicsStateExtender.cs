namespace Vendral.GameCore.UI.Widgets;

/// <summary>Gives any group of graphics a look for each state of a request. At most one of its flags is set.</summary>
public sealed class SimpleGraphicsStateExtender : Component
{
    readonly List<GraphicsColorState> graphicsColorStateArray = [];
    readonly List<GraphicsState> graphicsSpriteStateArray = [];
    readonly List<BackgroundState> backgroundStateArray = [];

    public ActionState State
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public bool IsLoading
    {
        get => State == ActionState.Loading;
        set => State = State.With(ActionState.Loading, value);
    }

    public bool IsOnSuccess
    {
        get => State == ActionState.Success;
        set => State = State.With(ActionState.Success, value);
    }

    public bool IsOnError
    {
        get => State == ActionState.Error;
        set => State = State.With(ActionState.Error, value);
    }

    public bool IsDisabled
    {
        get => State == ActionState.Disabled;
        set => State = State.With(ActionState.Disabled, value);
    }

    protected override void Created() => Show();

    void Show()
    {
        graphicsColorStateArray.ForEach(look => look.Show(State));
        graphicsSpriteStateArray.ForEach(look => look.Show(State));
        backgroundStateArray.ForEach(look => look.Show(State));
    }
}
