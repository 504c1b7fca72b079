using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Landing;

/// <summary>Tells a player in his first clan how to answer a message.</summary>
public sealed class ChatMentionAlert : Alert;

public sealed class ChatMentionAlertController : SlidingAlertController<ChatMentionAlert>
{
    readonly Button okButton = null!;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    protected override void UpdateView(ChatMentionAlert alert) => okButton.Clicked += ProcessClose;
}
