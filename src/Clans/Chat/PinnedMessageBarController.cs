using Vendral.Clans.Kit;
using Vendral.Clans.Perks;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Chat;

/// <summary>The message that hangs over the clan's chat. A long one unfolds over the feed.</summary>
public sealed class PinnedMessageBarController : Component
{
    const float ArrowFadeTime = .2f;

    readonly ButtonWithEventData showContextMenuButton = null!;
    readonly Button rollUpButton = null!;
    readonly SimpleContentRolldown contentRolldown = null!;
    readonly EdgeAnchoredMark edgeMark = null!;
    readonly EmojiText messageLabel = null!;

    /// <summary>Under the bar, as far as that has come.</summary>
    readonly Fade barShadow = null!;

    /// <summary>Over the chat, as far as no bar covers its edge.</summary>
    readonly Fade screenShadow = null!;
    readonly int maxSymbols = 50;
    ChatCommandHandler<ClanChatFeedItemType> commandHandler = null!;
    string messageText = "";

    public bool CanRolldown => messageText.Length > maxSymbols;

    Fade Arrow => rollUpButton.Node.Need<Fade>();

    public void Inject(ChatCommandHandler<ClanChatFeedItemType> handler)
    {
        commandHandler = handler;
        edgeMark.Hide(force: true);
    }

    /// <summary>A new text slides in folded; an empty one takes the bar away.</summary>
    public void SetData(string text)
    {
        if (text == messageText)
            return;
        if (contentRolldown.Opened)
            RollDown(force: true);
        messageText = text;
        if (text == "")
        {
            edgeMark.Hide();
            return;
        }
        ShowFolded();
        edgeMark.Hide(force: true);
        edgeMark.Show();
    }

    protected override void Created()
    {
        Arrow.Touches = false;
        edgeMark.OnAnimationUpdate += ShowShadows;
        rollUpButton.Clicked += () => RollDown();
        contentRolldown.OnRollEnds += isOpen =>
        {
            if (!isOpen)
                ShowFolded();
        };
        showContextMenuButton.OnClick += click =>
        {
            var canRollOut = CanRolldown && !contentRolldown.Opened;
            if (!commandHandler.TryShowPinnedMessageContextMenu(click.Place, canRollOut, () => RollDown()))
                RollDown();
        };
    }

    void ShowShadows(float share)
    {
        var seen =
            !edgeMark.Node.Active ? 0
            : edgeMark.Showed ? share
            : 1 - share;
        (barShadow.Alpha, screenShadow.Alpha) = (seen, 1 - seen);
    }

    void ShowFolded() => messageLabel.Text = EmojiText.Shorten(messageText, maxSymbols);

    /// <summary>Unfolds the bar or folds it again.</summary>
    void RollDown(bool force = false)
    {
        if (!CanRolldown)
            return;
        var opens = !contentRolldown.Opened;
        if (opens)
        {
            messageLabel.Text = messageText;
            Layout.Now();
        }
        Arrow.Touches = opens;
        Arrow.FadeTo(opens ? 1 : 0, force ? 0 : ArrowFadeTime);
        contentRolldown.ToggleRoll(force);
    }
}

/// <summary>Tells where it was clicked, for a menu to open there.</summary>
[SharesNames]
public sealed class ButtonWithEventData : ClickArea
{
    public event Block<PointerEvent>? OnClick;

    public override void Click(PointerEvent e) => OnClick.SafeInvoke(e);
}
