namespace Vendral.GameCore.UI.Widgets;

/// <summary>The valance of a full page: its title, what the player owns, and the way back.</summary>
public sealed class TopBar : Component
{
    readonly Label title = null!;
    readonly Button closeButton = null!;
    readonly Button toStoreButton = null!;

    public event Action? CloseRequested;
    public event Action? StoreRequested;

    public Label Title => title;

    /// <summary>The counters stand still, so that they do not give away a prize that is yet to be shown.</summary>
    public bool HoldsBalances { get; set; }

    /// <summary>By the game's names; the game's own bar in it shows them.</summary>
    public string[] Currencies { get; set; } = [];

    /// <summary>A further currency, seen in place of the first one just after it has changed.</summary>
    public string? GuestCurrency { get; set; }

    protected override void Created()
    {
        closeButton.Clicked += () => CloseRequested?.Invoke();
        toStoreButton.Clicked += () => StoreRequested?.Invoke();
    }
}
