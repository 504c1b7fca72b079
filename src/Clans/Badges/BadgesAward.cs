using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.GameCore.Features.Codes;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Badges;

/// <summary>The badges that a code has brought on.</summary>
public sealed class BadgesAward : BaseAwardObject
{
    readonly Node badgeTemplate = null!;

    public override void SetData(string id, RewardAdditionalData data)
    {
        var badges = data.GetDataList().Select(badge => JsonNode.Parse(badge.Scalar().Needed()).Text("id"));
        Node.Fill(badges.Distinct(), badgeTemplate, (view, badge) => view.Need<BadgeAward>().Show(badge));
    }
}

public sealed class BadgeAward : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Label nameText = null!;

    public void Show(string id)
    {
        var badges = ClanCore.Current.State.PlayerBadgesStorage.Needed();
        icon.SetSprite(badges.BadgeDataContainer.GetMediumIcon(id, badges.FindBadgeById(id)?.Level ?? 0));
        nameText.Localize(badges.BadgeDataContainer.GetTitleKey(id));
    }
}
