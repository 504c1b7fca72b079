using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Store;

/// <summary>Hangs where prices in stage money stand, and tells how much of it the player has.</summary>
public sealed class PurseSign : Component
{
    readonly Label money = null!;

    /// <summary>Says of a full purse that it is filled up day by day.</summary>
    readonly Node daily = null!;

    /// <summary>Has its place once something is missing.</summary>
    readonly Countdown refill = null!;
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
        daily.Active = purse == BoxOffice.FullPurse;
        refill.Node.Active = !daily.Active;
        refill.Run(() => BoxOffice.SecondsToNewDay);
    }
}
