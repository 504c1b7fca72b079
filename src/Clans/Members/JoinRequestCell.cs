using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Members;

/// <summary>Somebody who asks to join, with the two answers.</summary>
public sealed class JoinRequestCell : Component
{
    const float ResultDelay = 1;
    const float FadeTime = .4f;

    readonly PersonBlock person = null!;
    readonly Label requestNumberText = null!;
    readonly Label scoreText = null!;
    readonly Label weeklyScoreText = null!;
    readonly Label onlineDateText = null!;
    readonly Button profileButton = null!;
    readonly Button acceptButton = null!;
    readonly Button declineButton = null!;
    readonly Node acceptedIcon = null!;
    readonly Node declinedIcon = null!;
    readonly Fade buttonsGroup = null!;
    readonly Fade completeGroup = null!;

    string playerId = "";
    Action? onDecided;

    static ClanCore Core => ClanCore.Current;

    public void Inject(ClanUser user, int requestNumber, FragmentsSystem pages, Action decided)
    {
        (playerId, onDecided) = (user.Id, decided);
        person.Show(user.Id);
        requestNumberText.Text = $"{requestNumber}";
        scoreText.Text = MemberTexts.Score(user.Score);
        weeklyScoreText.Text = MemberTexts.WeeklyScore(user, person.Profile.Needed());
        onlineDateText.Text = MemberTexts.Online(user);
        profileButton.Clicked += () => pages.ShowPlayerInfo(user.Id, user);
        acceptButton.Clicked += () => Decide(isAccepted: true).Forget();
        declineButton.Clicked += () => Decide(isAccepted: false).Forget();
    }

    async Task Decide(bool isAccepted)
    {
        // whoever was here may just have been answered by another, and the next one has come to lie here
        if (Input.IsSecondClick)
            return;
        var loader = (isAccepted ? acceptButton : declineButton).Node.Need<ButtonLoaderAnimator>();
        buttonsGroup.Interactable = false;
        loader.StartLoadingAnimation().Forget();
        var result = await Core.AnswerRequest(playerId, isAccepted);
        if (Gone)
            return;
        if (result.ErrorCode == ClanErrorCodes.RequestAnswered)
        {
            ClanTexts.Warn("CLANS_REQUEST_ANSWERED");
            Node.Destroy();
            onDecided?.Invoke();
        }
        else if (result.Success)
            OnRequestCompleted(isAccepted, loader);
        else
        {
            Logger.Log(nameof(JoinRequestCell), $"OnRequestFailed: {result.ErrorCode}; {result.ErrorMessage}");
            ClanTexts.Warn(
                isAccepted ? "CLANS_NOTIF_ERROR_ACCEPT_PLAYER" : MemberActionsFragment.KickWarning(result),
                result
            );
            loader.StopLoadingAnimation(0, success: false, hideButtonOnSuccess: false).Forget();
            buttonsGroup.Interactable = true;
        }
    }

    void OnRequestCompleted(bool accepted, ButtonLoaderAnimator loader)
    {
        onDecided?.Invoke();
        (acceptedIcon.Active, declinedIcon.Active) = (accepted, !accepted);
        loader.StopLoadingAnimation(0, success: true, hideButtonOnSuccess: true).Forget();
        buttonsGroup.Touches = false;
        buttonsGroup.FadeTo(0, FadeTime).Delay(ResultDelay).On(Loop.Real);
        completeGroup.FadeTo(1, FadeTime).Delay(ResultDelay).On(Loop.Real);
    }
}
