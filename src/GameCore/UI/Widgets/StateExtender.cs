namespace Vendral.GameCore.UI.Widgets;

/// <summary>How it goes with what a control began.</summary>
public enum ActionState
{
    Normal,
    Loading,
    Success,
    Error,
}

/// <summary>Gives a panel or a button another look for each state of what it began.</summary>
public sealed class StateExtender : Component
{
    readonly Style? loading;
    readonly Style? success;
    readonly Style? error;
    Style? normal;

    public ActionState State
    {
        get;
        set
        {
            field = value;
            var panel = Node.Get<Panel>()!;
            normal ??= panel.Style;
            panel.Style =
                value switch
                {
                    ActionState.Loading => loading,
                    ActionState.Success => success,
                    ActionState.Error => error,
                    _ => null,
                } ?? normal;
        }
    }
}
