using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

public static class LinkButtons
{
    /// <summary>Lets it open a page. Without an address that opens there is no button.</summary>
    public static void LeadTo(this Button button, string address)
    {
        button.Node.Active = NativeUtils.MayOpen(address);
        button.Clicked += () => NativeUtils.OpenUrl(address);
    }
}
