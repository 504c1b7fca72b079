using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

public static class LinkButtons
{
    /// <summary>Lets it open a page. Without an address there is no button.</summary>
    public static void LeadTo(this Button button, string address)
    {
        button.Node.Active = address.Length > 0;
        button.Clicked += () => NativeUtils.OpenUrl(address);
    }
}
