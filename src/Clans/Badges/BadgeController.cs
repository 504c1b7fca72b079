using System.Globalization;
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Badges;

/// <summary>One level of a badge in a list.</summary>
/// <param name="Progress">On the way to it, where that is known.</param>
public sealed record ShownBadge(IGameBadgeConfiguration Badge, int Level, bool IsGained = true, double? Progress = null)
{
    public bool IsForSale => !IsGained && Badge.BadgeType == BadgeType.Purchasable;

    /// <summary>Each of the owner's levels for a badge that keeps them apart; else the highest.</summary>
    public static IEnumerable<ShownBadge> Gained(IGameBadgeConfiguration badge, IBadge? owned)
    {
        var highest = Math.Clamp(owned?.Level ?? 0, 0, badge.MaxLevel);
        for (var level = badge.ShouldSplitLevels ? 1 : Math.Max(1, highest); level <= highest; level++)
            yield return new(badge, level);
    }

    /// <summary>The next level; none for a badge that is complete.</summary>
    public static IEnumerable<ShownBadge> ToGain(IGameBadgeConfiguration badge, IBadge? owned, double? progress)
    {
        var level = owned?.Level ?? 0;
        if (level < badge.MaxLevel)
            yield return new(badge, level + 1, false, progress);
    }
}

/// <summary>A badge in a list. Its page knows what a click means.</summary>
public sealed class BadgeController : Component
{
    readonly AddressableSpriteView iconImage = null!;
    readonly Label? titleText;
    readonly Label? descriptionText;

    /// <summary>Seen on the badge that the player wears.</summary>
    readonly Node? activeItem;
    readonly Node? progress;
    readonly Panel? progressBar;
    readonly Label? progressText;
    readonly PriceView? buyButton;

    BadgesStorage storage = null!;

    public ShownBadge Shown { get; private set; } = null!;

    public event Block? Clicked;

    /// <summary>Only one that is for sale has a price.</summary>
    public event Block? OnBuyButtonClicked;

    public void SetData(BadgesStorage badges, ShownBadge shown, bool isActive = false)
    {
        (storage, Shown) = (badges, shown);
        var (id, level) = (shown.Badge.Id, shown.Level);
        iconImage.SetSprite(badges.BadgeDataContainer.GetMediumIcon(id, level));
        iconImage.Grey = !shown.IsGained && !shown.IsForSale;
        titleText?.Localize(badges.BadgeDataContainer.GetTitleKey(id));
        descriptionText?.Text = badges.GetLocalizedDescription(id, level);
        activeItem?.Active = isActive;
        buyButton?.Node.Active = shown.IsForSale;
        if (buyButton != null && shown.Badge.GetPrice(level - 1) is { } price && shown.IsForSale)
            CrystalPrice.Show(buyButton, price);
        ShowProgress(shown.Badge.GetUpgradeValue(level - 1), shown.Progress);
    }

    public void ShowAlert() => VNGC.Features.Alerts().AddAlert(new BadgeAlert(storage, Shown.Badge.Id, Shown.Level));

    protected override void Created()
    {
        Node.Get<Button>()?.Clicked += () => Clicked.SafeInvoke();
        buyButton?.Node.Need<Button>().Clicked += () => OnBuyButtonClicked.SafeInvoke();
    }

    /// <summary>A deed that is done once needs no bar.</summary>
    void ShowProgress(double wanted, double? reached)
    {
        progress?.Active = reached != null && wanted > 1;
        progressBar?.Share = (float)Math.Clamp((reached ?? 0) / wanted, 0, 1);
        progressText?.Text = string.Create(CultureInfo.InvariantCulture, $"{reached:0}/{wanted:0}");
    }
}
