using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The icon of a property with a level.</summary>
public sealed class UpgradePropertyIconItem : Component
{
    readonly AddressableSpriteView propertyIcon = null!;
    readonly Label textLevel = null!;

    public void SetIcon(AddressableSprite sprite) => propertyIcon.SetSprite(sprite);

    public void SetTextLevel(string text) => textLevel.Text = text;
}
