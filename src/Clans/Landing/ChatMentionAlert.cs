using Vendral.Clans.Core;
using Vendral.Clans.Stickers;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Landing;

/// <summary>Greets a player in his first clan: with how to answer a message, and with the sticker that members get.</summary>
public sealed class ChatMentionAlert : Alert
{
    const string ShowedKey = "mention_showed";

    public static bool WasShowed
    {
        get => Prefs.Get(ShowedKey, 0) == 1;
        set
        {
            Prefs.Set(ShowedKey, value ? 1 : 0);
            Prefs.Save();
        }
    }
}

public sealed class ChatMentionAlertController : SlidingAlertController<ChatMentionAlert>
{
    readonly Node sticker = null!;
    readonly Button okButton = null!;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    protected override void UpdateView(ChatMentionAlert alert)
    {
        sticker.Active = ClanCore.Current.State is { StickersStorage: not null } state && state.Role.IsClanMember();
        okButton.Clicked += ProcessClose;
    }
}
