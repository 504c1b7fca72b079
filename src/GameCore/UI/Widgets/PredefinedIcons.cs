using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>The pictures from which players, or clans, choose their own.</summary>
[Kind]
public sealed class PredefinedIconsContainer
{
    readonly SpritePack defaultIcon = new();
    readonly SpritePack[] icons = [];

    public int Count => icons.Length;

    public SpritePack DefaultIcon => defaultIcon;

    public SpritePack GetIconByIndexOrDefault(int index) =>
        index >= 0 && index < icons.Length ? icons[index] : defaultIcon;
}

/// <summary>Shows one size of a <see cref="SpritePack"/>.</summary>
public sealed class SpritePackView : AddressableSpriteView
{
    readonly bool bigImage;

    public void SetSpritePack(SpritePack? pack) => SetSprite(bigImage ? pack?.BigIcon : pack?.SmallIcon);
}

/// <summary>Steps through the pictures, or throws the dice.</summary>
public sealed class IconEditController : Component
{
    readonly Button previousButton = null!;
    readonly Button nextButton = null!;
    readonly Button randomButton = null!;
    readonly SpritePackView iconImage = null!;
    PredefinedIconsContainer? iconsContainer;

    /// <summary>The player, or code, chose another picture.</summary>
    public event Block? OnIconChange;

    /// <summary>Null until one is chosen. One that was handed in is changed in place.</summary>
    public PredefinedIcon? Icon { get; private set; }

    public void Inject(PredefinedIconsContainer iconsContainer) => this.iconsContainer = iconsContainer;

    /// <summary>Takes only a predefined one.</summary>
    public void SetIcon(Icon icon)
    {
        if (icon is not PredefinedIcon predefined)
            return;
        Icon = predefined;
        iconImage.SetSpritePack(iconsContainer?.GetIconByIndexOrDefault(predefined.Id));
        OnIconChange.SafeInvoke();
    }

    protected override void Created()
    {
        previousButton.Clicked += () => Step(-1);
        nextButton.Clicked += () => Step(1);
        randomButton.Clicked += SetRandomIcon;
    }

    protected override void Started()
    {
        if (Icon == null)
            SetRandomIcon();
    }

    /// <summary>Any icon but the present one.</summary>
    void SetRandomIcon() => Step(Rng.Looks.Range(1, iconsContainer?.Count ?? 1));

    void Step(int by)
    {
        var icon = Icon ?? new();
        icon.Id = iconsContainer is { Count: > 0 and var count } ? (icon.Id + by + count) % count : icon.Id + by;
        SetIcon(icon);
    }
}
