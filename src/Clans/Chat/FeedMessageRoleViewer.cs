using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

/// <summary>Shows somebody in a message, with his name in the colour of his role in the player's clan, or of a subscriber.</summary>
[SharesNames]
public sealed class FeedMessageRoleViewer : Component
{
    readonly Label nicknameText = null!;
    readonly Image? roleIcon;

    /// <summary>Where people of all clans meet.</summary>
    readonly bool onlySubscription;

    /// <summary>For a yellow or orange name on a light ground, which needs an outline.</summary>
    readonly TextStyle? colouredStyle;
    TextStyle? plainStyle;
    ClanRole role;

    public string PlayerId { get; private set; } = "";

    static ChatRoleParams Looks => ClanCore.Current.Configuration.ChatRoleConfiguration;

    public void Show(string playerId)
    {
        var clan = onlySubscription ? null : ClanCore.Current.ClanWhere(ClanRole.Member);
        (PlayerId, role) = (playerId, clan?.GetUserClanRole(playerId) ?? ClanRole.None);
        Node.Need<PersonBlock>().Show(playerId, role);
        roleIcon?.Node.Active = role.IsModerator();
        if (role.IsModerator())
            roleIcon?.Sprite = Assets.Load<Sprite>(
                role.IsAdministrator() ? Looks.RoleAdminSpriteName : Looks.RoleModeratorSpriteName
            );
        ColourName();
    }

    /// <summary>The profile, which tells of a subscription, may come late.</summary>
    protected override void Update() => ColourName();

    void ColourName()
    {
        plainStyle ??= nicknameText.Style;
        nicknameText.Colour = role switch
        {
            ClanRole.Administrator => Looks.AdminNickColor,
            ClanRole.Moderator => Looks.ModeratorNickColor,
            _ when Node.Need<PersonBlock>().Profile is { HasSubscription: true } => Looks.SubscriptionNickColor,
            _ => Colour.White,
        };
        nicknameText.Style = role.IsModerator() ? colouredStyle ?? plainStyle : plainStyle;
    }
}

public sealed class ChatRoleParams
{
    public Colour AdminNickColor { get; init; } = Colour.Parse("EEC423");
    public Colour ModeratorNickColor { get; init; } = Colour.Parse("E6884B");
    public Colour SubscriptionNickColor { get; init; } = Colour.Parse("E64B3C");
    public string RoleAdminSpriteName { get; init; } = "art/icons#crown";
    public string RoleModeratorSpriteName { get; init; } = "art/icons#shield";
}
