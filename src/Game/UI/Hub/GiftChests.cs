using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.UI.Hub;

// Chests that take no place among the won ones.

/// <summary>A chest for nothing, every few hours.</summary>
public sealed class FreeChestSlot : UIButton
{
    readonly Node ready = null!;
    readonly Node waiting = null!;
    readonly Label timer = null!;
    readonly LazyInject<ChestsManager> chests = new();
    long remainingTime = long.MaxValue;

    public void Init(CompositeDisposable disp)
    {
        ChestIcons.PrepareFigure(Node, ChestsConfig.FreeTier);
        OnClick
            .Subscribe(_ =>
            {
                if (chests.Value.TryGetFreeChest(out var chest))
                    DI.Need<Granter>().Open(chest);
            })
            .AddTo(disp);
    }

    protected override void Update()
    {
        var time = chests.Value.GetFreeChestRemainingTime();
        if (time == remainingTime)
            return;
        remainingTime = time;
        (ready.Active, waiting.Active) = (time < 0, time >= 0);
        Interactable = time < 0;
        timer.Text = WordTimerController.Clock(Math.Max(0, time));
    }
}

/// <summary>Counts the wins towards an extra chest, or the time until there are more of them.</summary>
public sealed class ExtraWinChestContainer : Component
{
    readonly NotchProgressView progressView = null!;
    readonly Label label = null!;
    readonly Label timer = null!;
    readonly LazyInject<ChestsManager> chests = new();
    readonly LazyInject<ChestsConfig> config = new();
    (bool IsCounting, long Value) shown;

    /// <summary>The chest is opened as soon as the player is back and sees it.</summary>
    public void Init() => DI.Need<HubPopups>().Set(HubPopup.WinChest, () => chests.Value.IsExtraWinChestDue, Open);

    Task Open()
    {
        if (chests.Value.TryGetExtraWinChest(out var chest))
            DI.Need<Granter>().Open(chest);
        return Task.CompletedTask;
    }

    protected override void Update()
    {
        var state = chests.Value.State;
        var (needed, rest) = (config.Value.WinChestInterval, chests.Value.GetExtraWinChestTime());
        var isCounting = rest < 0 || state.WinExtraChestReceivedCount < config.Value.WinChestMaxInDay;
        var now = (isCounting, Value: isCounting ? Math.Min(state.Progress.WinCount, needed) : rest);
        if (now == shown)
            return;
        shown = now;
        (progressView.Node.Active, label.Node.Active, timer.Node.Active) = (isCounting, isCounting, !isCounting);
        if (isCounting)
            progressView.UpdateNotches(needed, (int)now.Value);
        label.Text = $"{now.Value}/{needed}";
        timer.Text = WordTimerController.Clock(now.Value);
    }
}
