using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>An amount that makes room for itself in a row, stays for a while and leaves again.</summary>
sealed class HiddenCurrency
{
    const float ResizeTime = 1;
    const float LongerTime = 1;

    readonly float width;
    readonly Sizing sizing;
    readonly Fade fade;
    float share;
    float stay;
    Block? onShown;

    public HiddenCurrency(CurrencyItem item)
    {
        Item = item;
        width = item.Node.Size.X;
        sizing = item.Node.Add<Sizing>();
        fade = item.Node.Add<Fade>();
        Hide();
    }

    public CurrencyItem Item { get; }

    /// <param name="startValue">What it shows until the caller counts it up.</param>
    /// <param name="seconds">For which it stays once it is there; a further call lets it stay longer.</param>
    public void Show(Block onShown, PDouble startValue, float seconds)
    {
        if (stay > 0)
        {
            stay += LongerTime;
            // while it still appears, the first gain waits, too
            if (this.onShown == null)
                onShown();
            else
                this.onShown += onShown;
            return;
        }
        Item.Value = startValue;
        (stay, this.onShown) = (seconds, onShown);
    }

    /// <summary>At once, and without a word to those who wait for it.</summary>
    public void Hide()
    {
        (stay, onShown) = (0, null);
        Resize(0);
    }

    public void Tick(float delta)
    {
        if (stay > 0 && share == 1)
            stay -= delta;
        else if (stay > 0 || share > 0)
            Resize(Math.Clamp(share + (stay > 0 ? delta : -delta) / ResizeTime, 0, 1));
        if (share < 1 || onShown is not { } tell)
            return;
        onShown = null;
        tell();
    }

    void Resize(float to)
    {
        share = to;
        var eased = Ease.OutQuad.At(share);
        Item.Node.Active = share > 0;
        sizing.Preferred = new(width * eased, -1);
        fade.Alpha = eased;
    }
}
