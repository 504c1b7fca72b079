using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Gallery;

/// <summary>Controls that change their looks with a request, and what moves while one runs.</summary>
public sealed class GalleryStates : Component
{
    readonly StateExtendedButton request = null!;
    readonly StateExtendedButton refused = null!;
    readonly SimpleGraphicsStateExtender group = null!;
    readonly Choice state = null!;
    readonly Label listState = null!;
    readonly ToggledItem enabled = null!;
    readonly ErrorInputView nick = null!;
    readonly Label ended = null!;
    readonly CircleLoader circle = null!;
    readonly LoaderAnimator sign = null!;
    readonly Toggle loading = null!;

    protected override void Started()
    {
        request.Clicked += () => Send(request, succeeds: true).Forget();
        refused.Clicked += () => Send(refused, succeeds: false).Forget();
        enabled.OnValueChanged += isLocked => request.Interactable = refused.Interactable = !isLocked;
        enabled.SetActivity(false);
        state.Options = [.. Enum.GetNames<ActionState>().Select(name => new Choice.Option(name))];
        state.Changed += index => group.State = (ActionState)index;
        state.Node.Need<DropdownEvents>().OnDropdownStateChanged += isOpen =>
            listState.Text = isOpen ? "The list is open" : "The list is closed";
        nick.ErrorMessage = "Even puppets need longer names.";
        nick.Field.Changed += text => nick.IsError = text.Length is > 0 and < 3;
        foreach (var field in Node.Below<SubmitableInputField>())
            field.Ended += text => ended.Text = field.IsSubmitNow ? $"Sent: {text}" : $"Left: {text}";
        loading.Changed += ShowLoaders;
        loading.Checked = true;
    }

    void ShowLoaders(bool areSeen)
    {
        if (areSeen)
        {
            circle.Show();
            sign.Show();
        }
        else
        {
            circle.Hide();
            sign.Hide();
        }
    }

    async Task Send(StateExtendedButton button, bool succeeds)
    {
        if (button.IsLoading)
            return;
        button.IsLoading = true;
        await Seconds(1, Loop.Real);
        (button.IsOnSuccess, button.IsOnError) = (succeeds, !succeeds);
        await Seconds(2, Loop.Real);
        button.IsOnSuccess = button.IsOnError = false;
    }
}
