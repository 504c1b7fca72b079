using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

/// <summary>The message that hangs over the clan's chat. A long one unfolds over the feed.</summary>
public sealed class PinnedMessageBarController : Component
{
    readonly ButtonWithEventData showContextMenuButton = null!;
    readonly EdgeAnchoredMark edgeMark = null!;
    readonly EmojiText messageLabel = null!;
    readonly Node rollUpArrow = null!;
    readonly int maxSymbols = 50;
    ChatCommandHandler<ClanChatFeedItemType> commandHandler = null!;
    string messageText = "";
    bool restricted = true;

    public bool CanRolldown => messageText.Length > maxSymbols;

    public void Inject(ChatCommandHandler<ClanChatFeedItemType> handler)
    {
        commandHandler = handler;
        edgeMark.Hide(force: true);
    }

    /// <summary>A new text slides in folded; an empty one takes the bar away.</summary>
    public void SetData(string text)
    {
        if (text == "")
        {
            edgeMark.Hide();
            return;
        }
        if (text != messageText)
        {
            messageText = text;
            Restrict(true);
            edgeMark.Hide(force: true);
        }
        edgeMark.Show();
    }

    protected override void Created() =>
        showContextMenuButton.OnClick += click =>
        {
            if (!restricted || !commandHandler.TryShowPinnedMessageContextMenu(click.Place, CanRolldown, RollDown))
                RollDown();
        };

    void RollDown() => Restrict(!restricted || !CanRolldown);

    void Restrict(bool isFolded)
    {
        restricted = isFolded;
        messageLabel.Text = isFolded ? EmojiText.Shorten(messageText, maxSymbols) : messageText;
        rollUpArrow.Active = !isFolded;
    }
}

/// <summary>Tells where it was clicked, for a menu to open there.</summary>
[SharesNames]
public sealed class ButtonWithEventData : Component, IClick
{
    public event Block<PointerEvent>? OnClick;

    public void Click(PointerEvent e) => OnClick.SafeInvoke(e);
}
