namespace Vendral.Game.UI.Currency;

/// <summary>An amount for which a bar has no room. When it changes, it borrows another's place for a while.</summary>
sealed class GuestCurrency
{
    const float FadeTime = .2f;

    /// <summary>Long enough for the last piece to arrive.</summary>
    const float StayTime = 4;

    readonly CurrencyItem host;
    readonly Fade fade;
    readonly Fade hostFade;
    float stay;

    /// <param name="item">It stays active while it is unseen, so that pieces find it.</param>
    public GuestCurrency(CurrencyItem item, CurrencyItem host)
    {
        (Item, this.host) = (item, host);
        item.Node.Add<Sizing>().Free = true;
        (fade, hostFade) = (item.Node.Add<Fade>(), host.Node.Add<Fade>());
        fade.Alpha = 0;
    }

    public CurrencyItem Item { get; }

    public void Show() => stay = StayTime;

    public void Tick(float delta)
    {
        stay -= delta;
        fade.Alpha = Math.Clamp(fade.Alpha + (stay > 0 ? delta : -delta) / FadeTime, 0, 1);
        hostFade.Alpha = 1 - fade.Alpha;
        Item.Node.World = host.Node.World;
    }
}
