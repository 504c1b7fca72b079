using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Tells whether the list of the drop-down on its object is open: in its first frame, and at each change.</summary>
public sealed class DropdownEvents : Component
{
    public event Block<bool>? OnDropdownStateChanged;

    protected override void Started()
    {
        var dropdown = Node.Need<Choice>();
        dropdown.Opened += isOpen => OnDropdownStateChanged.SafeInvoke(isOpen);
        OnDropdownStateChanged.SafeInvoke(dropdown.IsOpen);
    }
}
