using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>Face, name, badge and role of somebody in a message or a row: those of them that the template has.</summary>
[SharesNames]
public sealed class PersonBlock : Component
{
    readonly FaceView? face;
    readonly Label? nicknameText;
    readonly AddressableSpriteView? badgeImage;
    readonly Label? roleText;

    /// <summary>Shown for moderators and the administrator.</summary>
    readonly Node? roleMark;

    /// <summary>Rows are used again, so an answer may come for somebody who is no longer shown.</summary>
    int bindings;

    public IPlayerProfile? Profile { get; private set; }

    /// <summary>At once with what is known of him, and again when his profile has come.</summary>
    public void Show(string playerId, ClanRole role = ClanRole.None)
    {
        Show(ClanCore.Current.ProfileCache.GetCachedPlayer(playerId), role);
        if (Profile is PlayerProfile { Nickname: "" } && playerId != "")
            Load(playerId, role).Forget();
    }

    public void Show(IPlayerProfile profile, ClanRole role = ClanRole.None)
    {
        bindings++;
        Profile = profile;
        face?.Show(profile.Icon);
        nicknameText?.Text = profile.ShownNickname;
        roleText?.Node.Active = role.IsClanMember();
        roleText?.Localize(role.TextKey());
        roleMark?.Active = role.IsModerator();
        if (badgeImage == null)
            return;
        var badge = BadgeOf(profile);
        badgeImage.SetSprite(badge);
        badgeImage.Node.Active = badge != null;
    }

    /// <summary>The badge that he wears; in a game without badges, the sign of his subscription.</summary>
    public static AddressableSprite? BadgeOf(IPlayerProfile profile)
    {
        if (ClanCore.Current.State.ClanModules.Get<IBadgePictures>() is not { } pictures)
            return VNGC.Features.Need<CoreDefaultsFeature>().SubscriptionSprites[profile.SubscriptionId]?.SimpleSprite;
        return profile.ActiveBadge is { Id: { Length: > 0 } id } worn ? pictures.GetSmallIcon(id, worn.Level) : null;
    }

    async Task Load(string playerId, ClanRole role)
    {
        var binding = bindings;
        var answer = await ClanCore.Current.ProfileCache.GetPlayerAsync(playerId);
        if (answer.Success && binding == bindings && !Gone)
            Show(answer.Result, role);
    }
}

/// <summary>The module that has the players' badges.</summary>
public interface IBadgePictures
{
    /// <summary>The player has won a badge, or wears another.</summary>
    event Block? OnBadgesUpdated;

    AddressableSprite? GetSmallIcon(string id, int level);
}
