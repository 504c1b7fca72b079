using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

// Chests that take no place among the won ones.

/// <summary>A chest for nothing, every few hours.</summary>
public sealed class FreeChestSlot : UIButton
{
    readonly Node ready = null!;
    readonly Node waiting = null!;
    readonly Countdown timer = null!;

    /// <summary>Answers a click that comes too early; without it there is none.</summary>
    readonly string? tooEarly;
    readonly LazyInject<ChestsManager> chests = new();
    bool? isReady;

    public void Init(CompositeDisposable disp)
    {
        ChestIcons.PrepareFigure(Node, ChestsConfig.FreeTier);
        OnClick
            .Subscribe(_ =>
            {
                if (chests.Value.TryGetFreeChest(out var chest))
                    DI.Need<Granter>().Open(chest);
                // of two clicks in one frame the second one still finds it looking ready
                else if (waiting.Active)
                    Feedback.Refuse(Node, VNGC.Localization.Get(tooEarly.Needed()));
            })
            .AddTo(disp);
    }

    protected override void Update()
    {
        var isReady = chests.Value.GetFreeChestRemainingTime() < 0;
        if (isReady == this.isReady)
            return;
        this.isReady = ready.Active = isReady;
        waiting.Active = !isReady;
        Interactable = isReady || tooEarly != null;
        timer.Run(() => chests.Value.GetFreeChestRemainingTime());
    }
}

/// <summary>Counts the wins towards an extra chest, or the time until there are more of them.</summary>
public sealed class ExtraWinChestContainer : UIButton
{
    readonly NotchProgressView progressView = null!;
    readonly Label label = null!;
    readonly Countdown timer = null!;

    /// <summary>Answer a click: how many wins are missing, and that no more count today. Without them there is none.</summary>
    readonly string? winsMissing;
    readonly string? enoughWins;
    readonly LazyInject<ChestsManager> chests = new();
    readonly LazyInject<ChestsConfig> config = new();
    (bool IsCounting, int Wins)? shown;

    /// <summary>The chest is opened as soon as the player is back and sees it.</summary>
    public void Init(CompositeDisposable disp)
    {
        Node.Active = config.Value.WinChestMaxInDay > 0;
        DI.Need<HubPopups>().Set(HubPopup.WinChest, () => chests.Value.IsExtraWinChestDue, Open);
        OnClick.Subscribe(_ => Explain()).AddTo(disp);
    }

    void Explain()
    {
        if (shown is var (isCounting, wins))
            Feedback.Refuse(
                Node,
                isCounting
                    ? VNGC.Localization.Get(winsMissing.Needed(), [$"{config.Value.WinChestInterval - wins}"])
                    : VNGC.Localization.Get(enoughWins.Needed())
            );
    }

    Task Open()
    {
        if (chests.Value.TryGetExtraWinChest(out var chest))
            DI.Need<Granter>().Open(chest);
        return Task.CompletedTask;
    }

    protected override void Update()
    {
        var state = chests.Value.State;
        var needed = config.Value.WinChestInterval;
        var isCounting = chests.Value.HasExtraWinChests;
        var now = (isCounting, Wins: Math.Min(state.Progress.WinCount, needed));
        if (now == shown)
            return;
        shown = now;
        Interactable = (isCounting ? winsMissing : enoughWins) != null;
        (progressView.Node.Active, label.Node.Active, timer.Node.Active) = (isCounting, isCounting, !isCounting);
        progressView.UpdateNotches(needed, now.Wins);
        label.Text = $"{now.Wins}/{needed}";
        timer.Run(() => chests.Value.GetExtraWinChestTime());
    }
}
