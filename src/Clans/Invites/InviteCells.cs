/*
 * Fills the rows of the invitations: a friend who came, the button for his reward, and the time of
 * an invitation still open. The reward's row only reports the click and shows that it waits.
 * Whoever listens has to answer with RewardTaken or RewardNotTaken, because awardGroup takes no
 * touches until then.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Referrals;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Invites;

/// <summary>A friend who came.</summary>
public sealed class InviteCellController : Component
{
    readonly PersonBlock person = null!;

    public void SetData(IPlayerProfile profile) => person.Show(profile);
}

/// <summary>The button that takes a friend's reward, and the mark that stands in its place afterwards.</summary>
public sealed class RewardController : Component
{
    const float Pause = .5f;
    const float FadeTime = .2f;

    readonly Button takeButton = null!;
    readonly Fade awardGroup = null!;
    readonly Fade takenGroup = null!;

    public event Block<RewardedItem>? OnClick;

    public RewardedItem Item { get; private set; } = null!;

    ButtonLoaderAnimator ButtonAnimator => takeButton.Node.Need<ButtonLoaderAnimator>();

    /// <summary>
    /// The invariant culture keeps the decimal point alike in every language: 2.5 gives "+2.5" and
    /// 10 gives "+10".
    /// </summary>
    public static string TextOf(double reward) => FormattableString.Invariant($"+{reward}");

    /// <summary>
    /// Exactly one label must lie below the button, active or not, or Single throws.
    /// </summary>
    public void Inject(RewardedItem item, double reward) =>
        (Item, takeButton.Node.Below<Label>(inactive: true).Single().Text) = (item, TextOf(reward));

    /// <summary>
    /// Switches the touches off itself, as it also serves rows that were not clicked. Both fades
    /// begin after .5 s and end at .7 s.
    /// </summary>
    public void RewardTaken()
    {
        awardGroup.Touches = false;
        ButtonAnimator.StopLoadingAnimation(Pause, success: true, hideButtonOnSuccess: false).Forget();
        awardGroup.FadeTo(0, FadeTime).Delay(Pause).On(Loop.Real);
        takenGroup.FadeTo(1, FadeTime).Delay(Pause).On(Loop.Real);
    }

    public void RewardNotTaken()
    {
        awardGroup.Touches = true;
        ButtonAnimator.StopLoadingAnimation(0, success: false, hideButtonOnSuccess: false).Forget();
    }

    protected override void Created() =>
        takeButton.Clicked += () =>
        {
            awardGroup.Touches = false;
            ButtonAnimator.StartLoadingAnimation().Forget();
            OnClick.SafeInvoke(Item);
        };
}

/// <summary>Somebody followed the link, but has not come yet.</summary>
public sealed class UncollectedInviteController : Component
{
    readonly Label timeText = null!;

    public void SetTimestamp(long unixSeconds) =>
        timeText.Text = ValidateHelper.ToMessageDate(DateUtils.LocalTime(unixSeconds));
}
