/*
 * Keeps one button in step with what PingManager allows for a member. The public UpdateView sets
 * the target and draws it, a click sends the ping, and Update redraws for as long as a countdown
 * runs. All three end in the private UpdateView, which asks PingManager afresh.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Members;

/// <summary>The button that pings one member, and then counts down until it can again.</summary>
public sealed class ProfilePingController : Component
{
    readonly Button pingButton = null!;
    readonly Node caption = null!;
    readonly Label timerText = null!;

    /// <summary>Where he cannot be pinged at all the button is locked, not hidden.</summary>
    readonly bool staysInSight;

    (IPlayerProfile Profile, Clan Clan)? target;
    /// <summary>
    /// The seconds drawn last. Null means no countdown, and that is what stops the redraw in each
    /// frame.
    /// </summary>
    long? timeLeft;
    /// <summary>
    /// Locks the button while a ping is under way, even if PingManager would still allow one.
    /// </summary>
    bool isSending;

    static PingManager Pings => ClanCore.Current.State.PingManager;

    public void UpdateView(IPlayerProfile profile, Clan clan)
    {
        target = (profile, clan);
        UpdateView();
    }

    protected override void Created() => pingButton.Clicked += () => PingPlayer().Forget();

    protected override void Update()
    {
        if (timeLeft != null)
            UpdateView();
    }

    void UpdateView()
    {
        if (target is not var (profile, clan))
            return;
        var ping = Pings.CanPingPlayer(profile.Id, clan);
        pingButton.Node.Active = staysInSight || ping != PingAvailability.Unavailable;
        pingButton.Interactable = ping.Available && !isSending;
        (caption.Active, timerText.Node.Active) = (ping.TimeLeft == null, ping.TimeLeft != null);
        // Update comes each frame but the number changes once a second, so the text is built only
        // when it differs.
        if (ping.TimeLeft is { } seconds && seconds != timeLeft)
            timerText.Text = DateUtils.BuildHHMMSS(seconds);
        timeLeft = ping.TimeLeft;
    }

    async Task PingPlayer()
    {
        if (target is not var (profile, clan))
            return;
        isSending = true;
        UpdateView();
        var result = await Pings.PingPlayer(profile, clan);
        isSending = false;
        if (!result.Success)
            Logger.Log("Ping", $"Ping failed with code {result.ErrorCode}: {result.ErrorMessage}");
        // The component may be gone after the wait. If the target has changed meanwhile, the ping
        // still went to the earlier one and the current one is drawn.
        if (!Gone)
            UpdateView();
    }
}
