using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Badges;

/// <summary>A cabinet with two shelves: what its owner can still get, and what he has.</summary>
public sealed class BadgePageController : Component
{
    readonly Label canGetTitleText = null!;
    readonly Node badgesRoot = null!;
    readonly Label alreadyHaveTitleText = null!;
    readonly Node alreadyHaveListRoot = null!;
    readonly Node badgeElement = null!;
    readonly Label emptyText = null!;

    public event Block<BadgeController>? OnBadgeClicked;
    public event Block<BadgeController>? OnBuyButtonClicked;

    /// <param name="canGetKey">The text over that shelf.</param>
    public void Show(
        BadgesStorage storage,
        IReadOnlyList<ShownBadge> canGet,
        IReadOnlyList<ShownBadge> alreadyHave,
        string canGetKey,
        string emptyKey,
        ActiveBadge? worn = null
    )
    {
        canGetTitleText.Localize(canGetKey);
        Fill(canGetTitleText, badgesRoot, canGet);
        Fill(alreadyHaveTitleText, alreadyHaveListRoot, alreadyHave);
        alreadyHaveTitleText.Node.Active = canGet.Count > 0 && alreadyHave.Count > 0;
        emptyText.Node.Active = canGet.Count + alreadyHave.Count == 0;
        emptyText.Localize(emptyKey);

        void Fill(Label title, Node shelf, IReadOnlyList<ShownBadge> badges)
        {
            title.Node.Active = shelf.Active = badges.Count > 0;
            shelf.Fill(badges, badgeElement, (row, badge) => Bind(row.Need<BadgeController>(), badge));
        }

        void Bind(BadgeController view, ShownBadge badge)
        {
            view.SetData(storage, badge, badge.IsGained && worn == new ActiveBadge(badge.Badge.Id, badge.Level));
            view.Clicked += () => OnBadgeClicked.SafeInvoke(view);
            view.OnBuyButtonClicked += () => OnBuyButtonClicked.SafeInvoke(view);
        }
    }
}
