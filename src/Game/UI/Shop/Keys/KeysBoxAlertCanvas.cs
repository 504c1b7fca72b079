using R3;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop.Keys;

/// <summary>Sells the full box of keys. Once its time is over the player has to buy it or give it up.</summary>
public sealed class KeysBoxAlertCanvas : WindowCanvas
{
    readonly UIText[] maxKeysTexts = [];
    readonly Node saleContainer = null!;
    readonly Countdown boxFullTimer = null!;
    readonly Node lastChanceContainer = null!;
    readonly PriceButton priceButton = null!;
    readonly Node exitAlertContainer = null!;
    readonly UIButton exitButton = null!;
    readonly UIButton back = null!;
    KeysBox box = null!;

    public override async Task Init()
    {
        await base.Init();
        box = new();
        foreach (var text in maxKeysTexts)
            text.SetText($"{box.MaxKeys}");
        priceButton.Init(UiConfig.Current.CurrenciesConfig, box.Offer());
        priceButton.OnSuccess.Subscribe(_ => Leave(isTaken: true)).AddTo(disp);
        exitButton.OnClick.Subscribe(ResetKeysBox).AddTo(disp);
        back.OnClick.Subscribe(GoBack).AddTo(disp);
    }

    public override void OnShow()
    {
        if (box.Info.IsFull)
            UpdateView(isConfirming: false);
    }

    /// <summary>At the last chance it leads to the question whether to give the box up, and back from it.</summary>
    public override void GoBack()
    {
        if (box.Info is { IsFull: true, IsTimeCompleted: true })
            UpdateView(isConfirming: !exitAlertContainer.Active);
        else
            base.GoBack();
    }

    public override void OnHide() => boxFullTimer.Stop();

    protected override void Disabled() => priceButton.Disable();

    protected override void Started() => boxFullTimer.Ended += () => UpdateView(isConfirming: false);

    /// <summary>A player who went on to the shop for crystals may have bought the box there.</summary>
    protected override void Update()
    {
        if (!box.Info.IsFull && !router.IsLoadingActive && router.CurrentRout.Value == this)
            base.GoBack();
    }

    void UpdateView(bool isConfirming)
    {
        var isOver = box.Info.IsTimeCompleted;
        box.MarkShown();
        (exitAlertContainer.Active, priceButton.Node.Active) = (isConfirming, !isConfirming);
        (saleContainer.Active, lastChanceContainer.Active) = (!isOver, isOver && !isConfirming);
        if (!isOver)
            boxFullTimer.Run(() => box.SecondsLeft);
    }

    void ResetKeysBox()
    {
        if (!box.Info.IsFull)
            return;
        box.Empty();
        Leave(isTaken: false);
    }

    void Leave(bool isTaken)
    {
        DI.Need<AnalyticsManager>().ReportPiggyBankTakeLastChance(isTaken);
        base.GoBack();
    }
}
