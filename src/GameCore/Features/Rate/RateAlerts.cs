using System.Globalization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Rate;

/// <summary>A window about the game, with its pictures.</summary>
public abstract class GameRateAlertController<T> : FadingAlertController<T>
    where T : Alert
{
    readonly AddressableSpriteView gameBgSprite = null!;
    readonly AddressableSpriteView gameIconSprite = null!;

    protected override void Created()
    {
        base.Created();
        var config = VNGC.Features.Need<RateFeature>().Config;
        gameBgSprite.SetSprite(config.BgSprite);
        gameIconSprite.SetSprite(config.GameSprite);
    }
}

/// <summary>Asks whether the player likes the game.</summary>
public sealed class RateAlert(Block badRatedHandler, Block rateContinuedHandler, Block ratePostponedHandler) : Alert
{
    public Block BadRatedHandler => badRatedHandler;
    public Block RateContinuedHandler => rateContinuedHandler;
    public Block RatePostponedHandler => ratePostponedHandler;
}

public sealed class RateAlertController : GameRateAlertController<RateAlert>
{
    readonly Label titleText = null!;
    readonly Button goodRateButton = null!;
    readonly Button badRateButton = null!;
    readonly AddressableSpriteView goodRateSprite = null!;

    protected override void Created()
    {
        base.Created();
        goodRateButton.Clicked += () => Answer(alert => alert.RateContinuedHandler());
        badRateButton.Clicked += () => Answer(alert => alert.BadRatedHandler());
    }

    protected override void UpdateView(RateAlert alert)
    {
        var name = VNGC.Localization.GetApplicationName() ?? "";
        titleText.Localize("VNGC_RATE_TITLE_2", data: name);
        goodRateSprite.SetSprite(VNGC.Features.Need<RateFeature>().Config.LikeButtonSprite);
    }

    protected override void ProcessClose() => Answer(alert => alert.RatePostponedHandler());
}

/// <summary>Thanks for liking it. Every way out takes the gift.</summary>
public sealed class RewardRateAlert(Block rewardTaken, double rewardCount) : Alert
{
    public Block RewardTaken => rewardTaken;
    public double RewardCount => rewardCount;
}

public sealed class RewardRateAlertController : FadingAlertController<RewardRateAlert>
{
    readonly Label rewardCountText = null!;
    readonly AddressableSpriteView currencyIcon = null!;
    readonly Button take = null!;

    protected override void Created()
    {
        base.Created();
        take.Clicked += ProcessClose;
    }

    protected override void UpdateView(RewardRateAlert alert)
    {
        rewardCountText.Text = AmountUtils.ToTimesString(
            alert.RewardCount.ToString(CultureInfo.InvariantCulture),
            "x{0}"
        );
        currencyIcon.SetSprite(VNGC.Features.Need<RateFeature>().Config.RewardSprite);
    }

    protected override void ProcessClose() => Answer(alert => alert.RewardTaken());
}

/// <summary>Asks for a review in the store.</summary>
public sealed class ReviewRateAlert(Block appRatedHandler, Block ratePostponedHandler) : Alert
{
    public Block AppRatedHandler => appRatedHandler;
    public Block RatePostponedHandler => ratePostponedHandler;
}

public sealed class ReviewRateAlertController : GameRateAlertController<ReviewRateAlert>
{
    readonly Label titleText = null!;
    readonly Button reviewButton = null!;
    readonly Button notNowButton = null!;

    protected override void Created()
    {
        base.Created();
        var store = ApplicationSettings.Current.StoreName;
        titleText.Localize("VNGC_GOOD_RATE_TITLE", data: store);
        reviewButton.Clicked += () => Answer(alert => alert.AppRatedHandler());
        notNowButton.Clicked += ProcessClose;
    }

    protected override void ProcessClose() => Answer(alert => alert.RatePostponedHandler());
}

/// <summary>Offers to tell us what is wrong.</summary>
public sealed class BadRateAlert : Alert;

public sealed class BadRateAlertController : GameRateAlertController<BadRateAlert>
{
    readonly Button writeMessageButton = null!;
    readonly Button cancelButton = null!;

    protected override void Created()
    {
        base.Created();
        var core = VNGC.Features.Need<CoreDefaultsFeature>();
        writeMessageButton.Node.Active = core.Params.SupportMail.Length > 0;
        writeMessageButton.Clicked += () => Answer(_ => core.WriteToSupport());
        cancelButton.Clicked += ProcessClose;
    }

    protected override void ProcessClose() => Hide();
}

sealed class RateScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<RateAlert, RateAlertController>("ui/rate/Question");
        tables.Alert<RewardRateAlert, RewardRateAlertController>("ui/rate/Reward");
        tables.Alert<ReviewRateAlert, ReviewRateAlertController>("ui/rate/Review");
        tables.Alert<BadRateAlert, BadRateAlertController>("ui/rate/Complaint");
    }
}
