using System.Globalization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Ads;

/// <summary>An advertisement for one of our own players. Who stays through its countdown has earned his reward.</summary>
public sealed class PlaybillAlert(Block onClick) : Alert
{
    public Block OnClick => onClick;

    /// <summary>Off for one that fills an interval: it promises nothing, and may be left at once.</summary>
    public bool IsRewarded { get; init; } = true;

    /// <summary>Whether the reward is earned.</summary>
    public TaskCompletionSource<AsyncResult<bool>> Outcome { get; } = new();
}

public sealed class PlaybillAlertController : FadingAlertController<PlaybillAlert>
{
    readonly Bill[] bills = [];
    readonly float seconds = 5;
    readonly Performer star = null!;
    readonly Label headline = null!;
    readonly Label promise = null!;
    readonly Label smallPrint = null!;
    readonly Node waiting = null!;
    readonly Panel progress = null!;
    readonly Label countdown = null!;
    readonly Button stageButton = null!;
    readonly Button rewardButton = null!;

    /// <summary>For developers, to see what the game makes of a failure.</summary>
    readonly Button failButton = null!;
    TaskCompletionSource<AsyncResult<bool>>? outcome;
    float watched;

    bool IsOver => watched >= seconds;

    protected override void Created()
    {
        base.Created();
        rewardButton.Clicked += ProcessClose;
        failButton.Clicked += () => End(new((long)AdsFailCodes.AdsNetError, "The playbill fell off the wall."));
        failButton.Node.Active = VNGC.Features.DebugMode()?.ModeEnabled == true;
        stageButton.Clicked += () =>
        {
            star.Act();
            Alert?.OnClick();
        };
    }

    protected override void UpdateView(PlaybillAlert alert)
    {
        outcome = alert.Outcome;
        var bill = bills[Rng.Looks.Range(0, bills.Length)];
        star.Show(bill.Look);
        headline.Localize(bill.Headline);
        promise.Localize(bill.Promise);
        smallPrint.Node.Active = bill.Code.Length > 0;
        smallPrint.Localize("CODES_SMALL_PRINT", data: bill.Code);
        if (!alert.IsRewarded)
        {
            watched = seconds;
            rewardButton.Node.Below<Label>(inactive: true).First().Localize("PLAYBILL_GO_ON");
        }
        ShowCountdown();
    }

    protected override void Update()
    {
        if (!Showed || IsOver)
            return;
        var before = (int)watched;
        watched += Loop.Real.Delta;
        progress.Share = Math.Min(1, watched / seconds);
        if ((int)watched != before || IsOver)
            ShowCountdown();
    }

    protected override void ProcessClose() => End(new(IsOver));

    /// <summary>Also when somebody else takes it off the screen, the one who waits gets his answer.</summary>
    protected override void Destroyed()
    {
        base.Destroyed();
        outcome?.TrySetResult(new(false));
    }

    void ShowCountdown()
    {
        countdown.Text = MathF.Ceiling(seconds - watched).ToString(CultureInfo.InvariantCulture);
        (waiting.Active, rewardButton.Node.Active) = (!IsOver, IsOver);
    }

    void End(AsyncResult<bool> result)
    {
        Hide();
        outcome?.TrySetResult(result);
    }

    sealed class Bill
    {
        public string Look { get; set; } = "";
        public LocalizeKey Headline { get; set; } = new();
        public LocalizeKey Promise { get; set; } = new();

        /// <summary>A promo code for who reads to the end.</summary>
        public string Code { get; set; } = "";
    }
}
