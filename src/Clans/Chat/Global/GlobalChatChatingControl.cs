using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat.Global;

/// <summary>A message costs something here, so only the button sends it. With the flag on, it advertises the player's clan.</summary>
public sealed class GlobalChatChatingControl : ChatingControl<GlobalChatFeedItemType>
{
    readonly Button submitButton = null!;
    readonly Button timerButton = null!;
    readonly Label timerText = null!;
    readonly Button quotaButton = null!;
    readonly Label messagesCountText = null!;
    readonly Toggle clanSendToggle = null!;
    readonly Node clanSendContainer = null!;
    readonly ClanBlockViewController clanSendView = null!;
    (int Count, long Seconds) shown = (int.MinValue, 0);

    static GlobalChat Quota => ClanCore.Current.State.GlobalChat.Needed();
    static Clan? Clan => ClanCore.Current.ClanWhere(ClanRole.Member);

    protected override void Created()
    {
        base.Created();
        submitButton.Clicked += TrySend;
        quotaButton.Clicked += OfferMessages;
        clanSendToggle.Changed += isOn =>
        {
            clanSendContainer.Active = isOn;
            if (Clan is { } clan)
                clanSendView.SetData(clan, clan.WorldPlace, clan.Score);
        };
    }

    protected override void Update()
    {
        quotaButton.Node.Active = !Quota.HasSubscription;
        clanSendToggle.Node.Active = Clan != null;
        clanSendToggle.Checked &= Clan != null;
        var now = (Count: Quota.MessagesCount, Seconds: Math.Max(0, Quota.TimeTillNextMessage));
        if (now == shown)
            return;
        shown = now;
        messagesCountText.Text = $"{now.Count}";
        timerText.Text = DateUtils.SecondsToHHMMSS(now.Seconds);
        (submitButton.Node.Active, timerButton.Node.Active) = (now.Seconds == 0, now.Seconds > 0);
    }

    protected override void OnInputFieldLostFocus(string message) => CloseWriting();

    protected override void MessageSendingSuccess()
    {
        base.MessageSendingSuccess();
        clanSendToggle.Checked = false;
    }

    void TrySend()
    {
        var text = messageInputField.Text;
        if (!Quota.HasMessages)
            OfferMessages();
        else if (clanSendToggle.Checked && text != "")
            Send(() => ((GlobalChatFeedController)Feed).SendClanRequest(text)).Forget();
        else if (!string.IsNullOrWhiteSpace(text))
            SendText(text).Forget();
        else
            OnWriteMessageRequest();
    }

    void OfferMessages() => Node.Above<GlobalChatPanel>().Needed().OfferMessages();
}
