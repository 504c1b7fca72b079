/*
 * Moves the panel through one number, Share, which sets its fade and its height together. Click,
 * release of a pull and the timed show all end in Slide, which sets ChestRectOpened at once and
 * lets Share follow. The tweens belong to this component, so stopping them ends a running slide as
 * well as a pending hide.
 */
namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>Slides the panel of the chest up and down: by its handle, by a pull, or for a moment by itself.</summary>
public sealed class QuestsArrowViewController : Component, IDrag
{
    readonly Button actionButton = null!;
    readonly Node upArrowContainer = null!;
    readonly Node downArrowContainer = null!;
    readonly Node movableRect = null!;
    readonly Fade contentFade = null!;
    readonly float animationTime = 1;
    readonly float waitTime = 3;
    float dragStartRectPos;
    float dragDeltaPos;

    public bool ChestRectOpened { get; private set; }

    /// <summary>How far the panel is out, from 0 to 1.</summary>
    float Share
    {
        get => contentFade.Alpha;
        // The place is cut to whole units: half of a height of 301 gives 150.
        set => (contentFade.Alpha, movableRect.Place) = (value, new(0, MathF.Truncate(value * movableRect.Size.Y)));
    }

    /// <summary>It stays only for a chest that can be opened.</summary>
    public void StartShowAnimation(IQuestBlockChest chest)
    {
        if (ChestRectOpened)
            return;
        Slide(open: true);
        // Must follow Slide, which stops this component's tweens and would take the delayed hide
        // with it.
        StartHideAnimationWithDelay(chest);
    }

    public void StartHideAnimation()
    {
        if (ChestRectOpened)
            Slide(open: false);
    }

    public void StartHideAnimationWithDelay(IQuestBlockChest chest)
    {
        // The delay starts together with the slide, so 1 + 3 = 4 seconds leave the panel fully out
        // for about 3. The chest is asked again at the end, as its reward may have been achieved
        // meanwhile.
        if (ChestRectOpened && !chest.RewardAchieved)
            Tween.Later(this, animationTime + waitTime, HideUnlessAchieved).On(Loop.Real);

        void HideUnlessAchieved()
        {
            if (!chest.RewardAchieved)
                StartHideAnimation();
        }
    }

    public void ResetAnimation()
    {
        Tween.Stop(this);
        (ChestRectOpened, Share) = (false, 0);
        UpdateView();
    }

    public void UpdateView() =>
        (upArrowContainer.Active, downArrowContainer.Active) = (!ChestRectOpened, ChestRectOpened);

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e)
    {
        // The hand takes over from a slide or a pending hide, and the pull counts from where the
        // panel stands now.
        Tween.Stop(this);
        (dragStartRectPos, dragDeltaPos) = (movableRect.Place.Y, 0);
    }

    public void Drag(PointerEvent e)
    {
        dragDeltaPos = Node.ToLocal(e.Place).Y - Node.ToLocal(e.Start).Y;
        // From a place of 0 and a height of 200, a pull of 50 gives .25. ChestRectOpened does not
        // change until the release.
        Share = Math.Clamp((dragStartRectPos + dragDeltaPos) / movableRect.Size.Y, 0, 1);
    }

    /// <summary>
    /// The direction decides, not the distance: 5 up opens, while 0 or less closes.
    /// </summary>
    public void End(PointerEvent e) => Slide(open: dragDeltaPos > 0);

    protected override void Created()
    {
        actionButton.Clicked += () => Slide(open: !ChestRectOpened);
        ResetAnimation();
    }

    void Slide(bool open)
    {
        // Two slides at once would both write Share. The new one starts from the present Share, so
        // turning back midway does not jump.
        Tween.Stop(this);
        ChestRectOpened = open;
        Tween
            .To(this, () => Share, share => Share = share, open ? 1 : 0, animationTime)
            .Ease(Ease.OutQuint)
            .On(Loop.Real);
        UpdateView();
    }
}
