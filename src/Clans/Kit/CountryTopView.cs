using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>A country's flag, perhaps with its name.</summary>
public sealed class CountryTopView : Component
{
    readonly AddressableSpriteView image = null!;
    readonly Label? countryNameText;

    /// <param name="name">Null leaves the one that is shown.</param>
    public void SetView(AddressableSprite? flag, string? name)
    {
        image.SetSprite(flag);
        if (name != null)
            countryNameText?.Text = name;
    }
}
