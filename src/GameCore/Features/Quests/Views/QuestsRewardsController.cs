/*
 * Fills a strip with reward views and crossfades it with the container beside it. Inject comes
 * before SetData, which draws the rewards through a pool of views. StartShowAnimation shows the
 * strip at once and fades it out on a timer; a tap on the picture fades it in and holds the page's
 * input lock instead. The subclasses say, for a quest or a chest, which rewards there are and when
 * the button and the preview work.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>
/// A strip of what a quest or a chest pays. It takes the place of what stands beside the picture, for a moment when the
/// list comes, and from a tap on the picture to the next tap anywhere.
/// </summary>
public abstract class QuestsRewardsController<T> : Component
    where T : class
{
    readonly Fade rewardsFade = null!;
    readonly Fade rightContainerFade = null!;
    readonly QuestsRewardsShadowController shadowController = null!;
    readonly Button showRewardsButton = null!;
    readonly float startTime = 1.3f;
    readonly float time = .25f;
    readonly List<BaseRewardController> activeRewardObjects = [];
    readonly QuestTypePool<BaseRewardController> rewardsPool = new(view => view.RewardType);
    RewardsFeature rewards = null!;
    /// <summary>
    /// The one running crossfade; a new one stops it first.
    /// </summary>
    Tween? fading;
    /// <summary>
    /// The pending fade-out of the timed show.
    /// </summary>
    Tween? startTween;

    /// <summary>The page's lock, from the tap that opens the strip to the end of the one that closes it.</summary>
    QuestsInputController? input;

    protected T RewardHandler { get; private set; } = null!;
    protected abstract bool RewardsButtonInteractable { get; }

    /// <summary>Only what is still to be earned is previewed.</summary>
    protected abstract bool CanPreview { get; }
    protected abstract RewardSet RewardSet { get; }

    public void Inject(QuestsFeature quests) => rewards = quests.RewardsFeature;

    public void SetData(T rewardHandler)
    {
        RewardHandler = rewardHandler;
        UpdateView();
    }

    public void UpdateView()
    {
        showRewardsButton.Interactable = RewardsButtonInteractable;
        // All views go back first, so the loop below can take the same ones again. When 3 rewards
        // become 2, the view left over stays hidden in the pool.
        activeRewardObjects.ForEach(rewardsPool.PutItem);
        activeRewardObjects.Clear();
        foreach (var reward in RewardSet.Rewards)
        {
            // A reward without a small view is left out of the strip.
            if (rewards.GetRewardPrefabConfig(reward, RewardsFeature.SmallView) is not { } look)
                continue;
            var view = rewardsPool.TakeItem(reward.Type, look.Prefab, shadowController.RewardsRoot);
            view.SetReward(reward, look);
            activeRewardObjects.Add(view);
        }
    }

    public void StartShowAnimation()
    {
        StopAnimations();
        StartAnimation(fadeIn: true, force: true);
        // With these values the strip stands for 1.3 seconds and is gone after another .25.
        startTween = Tween.Later(this, startTime, () => StartAnimation(fadeIn: false, force: false)).On(Loop.Real);
    }

    public void StopAnimations()
    {
        ResetView();
        StartAnimation(fadeIn: false, force: true);
    }

    public void ResetView()
    {
        // Leaves the fade as it is; a caller that wants the strip shown or hidden starts an
        // animation afterwards.
        startTween?.Stop();
        ReleaseInput();
        shadowController.ResetView();
    }

    /// <summary>Lets the rewards fly to their counters.</summary>
    public void Fly(Node from)
    {
        // Pieces start from the centre of the given node; a view without drop data sends none.
        foreach (var view in activeRewardObjects)
            if (view.GetDropItemData(from.WorldRect.Centre) is { } pieces)
                VNGC.Features.DropItemSystem()?.DropItem(pieces);
    }

    protected override void Created()
    {
        showRewardsButton.Clicked += OnActivateRewardsRequested;
        StartAnimation(fadeIn: false, force: true);
    }

    /// <summary>
    /// The input controller sits higher up on the page and would otherwise go on calling a
    /// destroyed strip.
    /// </summary>
    protected override void Destroyed() => ReleaseInput();

    void StartAnimation(bool fadeIn, bool force)
    {
        fading?.Stop();
        // Switched at once, not at the end of the fade: what is fading out takes no touches, and
        // what is coming back does.
        rightContainerFade.Touches = !fadeIn;
        if (force)
            ShowStrip(fadeIn ? 1 : 0);
        else
            fading = Tween.To(this, () => rewardsFade.Alpha, ShowStrip, fadeIn ? 1 : 0, time).On(Loop.Real);
    }

    /// <summary>
    /// The two alphas add up to 1, so .25 for the strip leaves .75 beside it. The strip's node is
    /// switched off only at 0.
    /// </summary>
    void ShowStrip(float alpha) =>
        (rewardsFade.Node.Active, rewardsFade.Alpha, rightContainerFade.Alpha) = (alpha > 0, alpha, 1 - alpha);

    void OnActivateRewardsRequested()
    {
        // A preview already open, a fade under way or a reward already earned leaves the tap
        // without effect.
        if (input != null || fading is { Running: true } || !CanPreview)
            return;
        // Ends the timed show, whose pending fade-out would close this preview early. It also
        // clears input, so it has to come before the lock is taken.
        ResetView();
        StartAnimation(fadeIn: true, force: false);
        input = Node.Above<QuestsInputController>().Needed();
        input.LockInput();
        input.OnInputUnlocked += OnInputUnlocked;
    }

    void OnInputUnlocked()
    {
        StartAnimation(fadeIn: false, force: false);
        // The field stays set until the tap is over. If that tap falls on the picture, its click
        // still finds input set and does not open the strip again.
        input?.OnInputUnlockedPost += ReleaseInput;
    }

    void ReleaseInput()
    {
        // Taking off a handler that is not there does nothing, so this may be called at any time
        // and more than once.
        input?.OnInputUnlocked -= OnInputUnlocked;
        input?.OnInputUnlockedPost -= ReleaseInput;
        input = null;
    }
}

/// <summary>
/// An earned reward that is not yet taken leaves the button active but opens no preview; once it is
/// taken, the button is off too.
/// </summary>
public sealed class ActiveQuestRewardsController : QuestsRewardsController<IQuest>
{
    protected override bool RewardsButtonInteractable => !RewardHandler.QuestRewardStatus.RewardTaken();
    protected override bool CanPreview => RewardHandler.QuestRewardStatus.RewardNotAchieved();
    protected override RewardSet RewardSet => RewardHandler.Rewards;
}

/// <summary>
/// Follows the same steps as for a quest, read from the chest's two flags.
/// </summary>
public sealed class QuestBlockRewardsController : QuestsRewardsController<IQuestBlockChest>
{
    protected override bool RewardsButtonInteractable => !RewardHandler.RewardTaken;
    protected override bool CanPreview => !RewardHandler.RewardAchieved;
    protected override RewardSet RewardSet => RewardHandler.Rewards;
}

/// <summary>Keeps views that are not needed now, by their type.</summary>
public sealed class QuestTypePool<TItem>(Func<TItem, string> typeOf)
    where TItem : Component
{
    readonly List<TItem> pooledObjects = [];

    /// <summary>Shown, as the last below the root.</summary>
    public TItem TakeItem(string type, string template, Node root)
    {
        // The idle view of this type that was put back last is used again; a new one is built only
        // when there is none.
        var item = pooledObjects.FindLast(idle => typeOf(idle) == type) ?? Templates.Build<TItem>(template, root);
        pooledObjects.Remove(item);
        (item.Node.Active, item.Node.Index) = (true, int.MaxValue);
        return item;
    }

    /// <summary>
    /// The caller must let go of the item and put it back only once, or two takers could get the
    /// same view.
    /// </summary>
    public void PutItem(TItem item)
    {
        item.Node.Active = false;
        pooledObjects.Add(item);
    }
}

/// <summary>Shades the edge of the strip once rewards have been pulled behind it.</summary>
public sealed class QuestsRewardsShadowController : Component
{
    readonly Scroll rewardsScroll = null!;
    readonly Graphic scrollShadow = null!;
    bool isShaded;

    public Node RewardsRoot => rewardsScroll.Content;

    public void ResetView()
    {
        Tween.Stop(scrollShadow);
        (isShaded, scrollShadow.Colour) = (false, scrollShadow.Colour.WithAlpha(0));
        // Stopped before the content is put back, so that a scroll still running does not carry it
        // away again.
        rewardsScroll.Stop();
        RewardsRoot.Place = default;
    }

    protected override void Created()
    {
        rewardsScroll.Changed += OnScrollUpdated;
        ResetView();
    }

    void OnScrollUpdated()
    {
        // Content at -.05 still counts as unmoved, at -.5 as pulled.
        var isPulled = RewardsRoot.Place.X < -.1f;
        // Only a crossing of the limit goes on; otherwise each scroll step would start the fade
        // afresh.
        if (isPulled == isShaded)
            return;
        isShaded = isPulled;
        Tween.Stop(scrollShadow);
        scrollShadow.FadeTo(isShaded ? 1 : 0, .2f).On(Loop.Real);
    }
}
