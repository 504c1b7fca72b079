namespace Vendral.Game.UI.Shop.Keys;

/// <summary>A bar that says how many keys of how many.</summary>
public sealed class KeysProgress : Component
{
    readonly Panel progressBar = null!;
    readonly Label progressText = null!;

    public void Show(float keys, int most)
    {
        progressBar.Share = most > 0 ? Math.Clamp(keys / most, 0, 1) : 0;
        progressText.Text = $"{(int)keys}/{most}";
    }
}
