namespace Vendral.GameCore.Features.Store;

/// <summary>Hangs where prices in stage money stand, and tells how much of it the player has.</summary>
public sealed class PurseSign : Component
{
    readonly Label money = null!;
    decimal? shown;

    /// <summary>Since the page was last seen the language may have changed.</summary>
    protected override void Enabled() => shown = null;

    protected override void Update()
    {
        var purse = BoxOffice.Shared.Purse;
        if (purse == shown)
            return;
        shown = purse;
        money.Text = BoxOffice.ToText(purse);
    }
}
