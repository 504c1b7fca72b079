using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Perks;

/// <summary>The clan has won another point for its perks. Those who may spend it find the way here.</summary>
public sealed class SpendPerkMessage : ClanChatMessage
{
    readonly Label pointsCountText = null!;
    readonly SpritePackView perkPointIcon = null!;
    readonly Button button = null!;

    protected override void Created()
    {
        perkPointIcon.SetSpritePack(Core.Configuration.PerksConfig.PointPack);
        button.Clicked += () => CommandHandler.OpenClanUpgrades();
    }

    protected override void UpdateViews()
    {
        pointsCountText.Text = $"{FeedItem.Info.AvailablePoints}";
        button.Node.Active = Core.State.Role.IsModerator();
    }
}

/// <summary>A moderator has raised a perk.</summary>
public sealed class SpentPerkMessage : MessageWithHeader
{
    readonly PerkView perkView = null!;

    protected override void UpdateViews()
    {
        var info = FeedItem.Info;
        if (Core.State.PerksStorage?.PerkCache.FindById(info.PerkId) is { } perk)
            perkView.SetData(new(info.PerkId, info.PerkLevel), perk);
        base.UpdateViews();
    }
}
