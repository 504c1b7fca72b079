using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>The pictures from which players, or clans, choose their own.</summary>
[Kind]
public sealed class PredefinedIconsContainer
{
    readonly AddressableSprite defaultIcon = new("");
    readonly AddressableSprite[] icons = [];

    public int Count => icons.Length;

    public AddressableSprite GetIconByIndexOrDefault(int index) =>
        index >= 0 && index < icons.Length ? icons[index] : defaultIcon;
}

/// <summary>Steps through the pictures, or throws the dice.</summary>
public sealed class IconEditController : Component
{
    readonly Button previousButton = null!;
    readonly Button nextButton = null!;
    readonly Button randomButton = null!;
    readonly AddressableSpriteView iconImage = null!;
    PredefinedIconsContainer? iconsContainer;

    /// <summary>The player, or code, chose another picture.</summary>
    public event Block? OnIconChange;

    /// <summary>-1 until one is chosen.</summary>
    public int Icon { get; private set; } = -1;

    public void Inject(PredefinedIconsContainer iconsContainer) => this.iconsContainer = iconsContainer;

    public void SetIcon(int index)
    {
        Icon = index;
        iconImage.SetSprite(iconsContainer?.GetIconByIndexOrDefault(index));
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
        if (Icon < 0)
            SetRandomIcon();
    }

    /// <summary>Never the one that is there.</summary>
    void SetRandomIcon() => Step(Rng.Looks.Range(1, iconsContainer?.Count ?? 1));

    void Step(int by)
    {
        if (iconsContainer is { Count: > 0 and var count })
            SetIcon((Icon + by + count) % count);
    }
}
