/*
 * Asks for a profile, sends it to the server and reports the outcome through one of two handlers.
 * Created wires the button to the form, then Started fills the form with a suggested nickname, a
 * random icon and the current locale. A click runs SaveRequest: success leaves the panel, failure
 * gives the form back for another try. CloseRequest is the way to decline. Both exits go through
 * Leave, and the flags onRegister and isAnswered keep them from overlapping.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Players;

/// <summary>One of the two is called, once, as the panel begins to close.</summary>
public sealed class PlayerRegisterPanelOptions : PanelOptions
{
    public Block? RegistrationSuccessHandler { get; init; }
    public Block? RegistrationCancelHandler { get; init; }
}

/// <summary>Asks a new player who he is. All is filled in, so that one click will do.</summary>
public sealed class PlayerRegisterPanel : CorePanelWithOptions<PlayerRegisterPanelOptions>
{
    const string LogTag = "PlayerRegisterClanPanel";
    const float WaitingAlpha = .5f;

    readonly ProfileForm form = null!;
    readonly SubmitControl submitControl = null!;
    readonly Node loader = null!;

    /// <summary>
    /// True from the click until the server's answer; it blocks a second request as well as
    /// closing.
    /// </summary>
    bool onRegister;
    bool isAnswered;

    /// <summary>The player has neither registered nor declined.</summary>
    public bool IsAsking => !isAnswered;

    static PlayerCore PlayerCore => VNGC.Features.PlayerCore();

    protected override void Created()
    {
        submitControl.Button.Clicked += () => SaveRequest().Forget();
        form.Changed += () => submitControl.Button.Interactable = form.IsValid;
        form.LeadTo(submitControl.Button);
    }

    protected override void Started()
    {
        // The forced hide puts the button below its place at once, so that Show has a distance to
        // slide. Without force, Hide would return early, as nothing has been shown yet.
        submitControl.Hide(force: true);
        submitControl.Show();
        var face = new PredefinedIcon(Rng.Looks.Range(0, PlayerCore.ProfileConfiguration.ProfileIcons.Count));
        // Fill ends by raising Changed, which Created has already subscribed to, so the button's
        // state fits the suggested name from the start.
        form.Fill(PlayerCore.Game.Needed().SuggestNickname(), face, VNGC.Features.Need<TRZAFeature>().CurrentLocale);
        form.OfferName();
    }

    /// <summary>Refused while the server is asked, whose answer would find nobody.</summary>
    public override bool CloseRequest()
    {
        if (onRegister || isAnswered || Processing)
            return false;
        Leave(Options.RegistrationCancelHandler);
        return true;
    }

    async Task SaveRequest()
    {
        if (onRegister || isAnswered)
            return;
        SetWaiting(true);
        var result = await PlayerCore.RegisterPlayer(form.Nickname, form.Icon, form.Country);
        // The panel can vanish during the await; its nodes must not be touched then, and no
        // handler is called.
        if (Gone)
            return;
        SetWaiting(false);
        if (result.Success)
        {
            Leave(Options.RegistrationSuccessHandler);
            return;
        }
        Logger.Warning(LogTag, $"RegisterFailed: {result.ErrorCode}; {result.ErrorMessage}");
        VNGC.Features.Warn("CLANS_NOTIF_ERROR_CREATE_PLAYER");
    }

    void SetWaiting(bool isWaiting)
    {
        onRegister = loader.Active = isWaiting;
        if (isWaiting)
            submitControl.Hide();
        else
            submitControl.Show();
        var fade = form.Node.Need<Fade>();
        (fade.Alpha, fade.Interactable) = (isWaiting ? WaitingAlpha : 1, !isWaiting);
    }

    void Leave(Block? handler)
    {
        // Set before Close and the handler, so that code run by either already finds IsAsking
        // false and a further CloseRequest is refused.
        isAnswered = true;
        form.EndTyping();
        Close();
        handler.SafeInvoke();
    }
}
