/*
 * Binds a row to a quest through a QuestViewModel and plays the taking of its reward. Rows are
 * used again for other quests, so Init begins with Disable, which drops the old subscriptions,
 * gives back the lent reward views and stops the row's tweens. A tap runs Take, which puts the
 * stamp on, takes the rewards and sends them flying to the currency bar. QuestsTabItem reads
 * IsStamped and puts off its reload until Slam has hidden the stamp again.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.Game.UI.Quests;

/// <summary>The row of one quest. Its reward is taken with a stamp, under which the row stays as it was.</summary>
public sealed class QuestItem : Component
{
    const float StampHeight = 2.6f;
    const float SlamTime = .14f;
    const float StampTime = 1.1f;
    const int FewestPieces = 3;
    const int MostPieces = 5;
    const int MostInTheAir = 50;

    readonly Label descText = null!;
    readonly Panel progressBar = null!;
    readonly Label progressText = null!;
    readonly Node rewardsRoot = null!;
    readonly QuestRewardItem additionalReward = null!;
    readonly UIButton takeButton = null!;
    readonly Fade stamp = null!;
    readonly CompositeDisposable disp = [];
    QuestViewModel? view;
    /// <summary>
    /// Read once in Init, so what flies after a take is what the row has shown, whatever the quest
    /// holds by then.
    /// </summary>
    RewardLook? additional;

    public bool IsStamped => stamp.Node.Active;

    public void Init(QuestViewModel questView, QuestsCurrencyContainer bar)
    {
        Disable();
        view = questView;
        Node.Name = view.Quest.Task.Id;
        additional = view.Quest.AdditionalReward is { } reward ? RewardLook.Of(reward) : null;
        additionalReward.SetState(additional == null ? RewardItemParamState.Hidden : RewardItemParamState.Available);
        additionalReward.Init(additional?.Icon, additional?.Amount ?? "");
        view.ShowRewards(rewardsRoot);
        // Changes that come while the stamp lies on the row are dropped, not kept for later; the
        // next Init draws the quest as it then stands.
        view.OnChanged.Where(_ => !IsStamped).Subscribe(_ => UpdateView(questView)).AddTo(disp);
        takeButton.OnClick.Subscribe(_ => Take(questView, bar)).AddTo(disp);
        UpdateView(view);
    }

    public void Disable()
    {
        disp.Clear();
        view?.ReleaseRewards();
        // Slam runs its sequence in the name of this row. If it went on after the row was bound to
        // another quest, its last steps would play on that one.
        Tween.Stop(this);
        (view, stamp.Node.Active, Node.Angle) = (null, false, 0);
    }

    protected override void Destroyed() => disp.Dispose();

    void UpdateView(QuestViewModel shown)
    {
        var isDone = shown.Quest.IsAvailableTakeRewards;
        (descText.Text, progressText.Text) = (shown.GetDescription(), shown.GetProgressText());
        (progressBar.Share, progressBar.Style) = (shown.GetProgress(), Styles.Get(isDone ? "bar.green" : "bar.gold"));
        Node.Need<Panel>().State = isDone ? ControlState.Selected : default;
        takeButton.Interactable = isDone;
    }

    void Take(QuestViewModel shown, QuestsCurrencyContainer bar)
    {
        // before anybody hears of the take, or the list would be drawn anew at once
        stamp.Node.Active = true;
        takeButton.Interactable = false;
        if (!shown.Quest.TryTakeRewards(out var rewards))
        {
            // Nothing was taken, so the stamp goes at once; otherwise it would hold up the reload
            // of the list and shut out changes of the quest.
            stamp.Node.Active = false;
            return;
        }
        Slam();
        // Rewards in the same currency are summed, so the bar hears of each currency once. The
        // balance is read after the take, and the gain is subtracted to get the amount to start
        // from: for 30 and 20 of one currency and a balance of 150, the bar gets a gain of 50 and
        // a start of 100.
        foreach (var gain in rewards.OfType<CurrencyReward>().GroupBy(r => r.Currency, r => (double)r.Amount))
        {
            var balance = DI.Need<MetaCurrencyManager>().GetCurrency(gain.Key);
            bar.UpdateCurrency(gain.Key, gain.Sum(), balance - gain.Sum(), stamp.Node);
        }
        if (additional != null)
            FlyAdditional(additional);
    }

    void Slam()
    {
        (stamp.Alpha, stamp.Node.Scale) = (0, new(StampHeight));
        // The pause is what the other steps leave of StampTime: .14 for the fall and .28 for the
        // punch leave 1.1 - .42 = .68 seconds. A longer SlamTime therefore shortens the pause and
        // not the whole.
        new Sequence(this)
            .Then(stamp.Node.Grow(1, SlamTime).Ease(Ease.InQuad))
            .With(Tween.To(stamp, () => 0, alpha => stamp.Alpha = alpha, 1, SlamTime))
            .Then(() => Feedback.Play(SfxKeys.stamp))
            .Then(Node.Punch(1.2f, SlamTime * 2))
            .Then(StampTime - 3 * SlamTime)
            .Then(() => stamp.Node.Active = false)
            .On(Loop.Real);
    }

    void FlyAdditional(RewardLook look)
    {
        var from = additionalReward.Node.WorldRect.Centre;
        var points = new DropItemData(
            DropSystemTags.BattlePassExpReceiver,
            look.Icon?.Load(),
            from,
            FewestPieces,
            MostPieces + 1
        );
        VNGC.Features.DropItemSystem()?.DropItem(points, maxItemsAmount: MostInTheAir);
    }
}
