/*
 * Fills the support page once, in Created, from the device and from the parameters of
 * CoreDefaultsFeature. The mail buttons share one handler, SendMail, which reads address and
 * subject again at the click. Whether they are visible is settled only at creation.
 */
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Landing;

/// <summary>What support needs to know of the player, and those ways to it for which there is an address.</summary>
public sealed class SupportFragment : ClanFragment
{
    readonly Label playerIdText = null!;
    readonly Label gameVersionText = null!;
    readonly Label osVersionText = null!;
    readonly Label deviceModelText = null!;
    readonly Label vkGroupLinkText = null!;
    readonly Label mailLinkText = null!;
    readonly Button supportButton = null!;
    readonly Button vkButton = null!;
    readonly Button mailButton = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.Support;

    static CoreDefaultsFeature CoreDefaults => VNGC.Features.Need<CoreDefaultsFeature>();

    protected override void Created()
    {
        var addresses = CoreDefaults.Params;
        // The label holds the temporary nick made from the id, and SendMail takes its text from
        // this label, so the page and the mail name the player alike.
        playerIdText.Text = PlayerValidationHelper.PlayerIdToTempNick(CoreDefaults.PlayerId);
        gameVersionText.Text = $"{Device.Version} ({Device.Build})";
        (osVersionText.Text, deviceModelText.Text) = (Device.Os, Device.Model);

        // Only the shown text loses its scheme; the button below gets the whole link.
        vkGroupLinkText.Text = addresses.VkSupportLink.Replace("https://", "");
        vkButton.LeadTo(addresses.VkSupportLink);

        mailLinkText.Text = addresses.SupportMail;
        foreach (var button in new[] { mailButton, supportButton })
        {
            // Both buttons write to the same address, so an empty one hides them together.
            button.Node.Active = addresses.SupportMail != "";
            button.Clicked += SendMail;
        }
    }

    void SendMail() =>
        EmailUtils.SendMailByUrl(
            playerIdText.Text,
            configVersion: "",
            CoreDefaults.Params.SupportMail,
            CoreDefaults.Params.SupportMailSubject
        );
}
