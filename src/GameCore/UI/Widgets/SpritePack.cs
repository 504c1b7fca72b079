using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>One sign in two sizes. A drawing serves both, so the small one may be left out.</summary>
public sealed class SpritePack
{
    readonly AddressableSprite? smallIcon = null;

    public AddressableSprite BigIcon { get; init; } = new("");
    public AddressableSprite SmallIcon => smallIcon ?? BigIcon;
}
