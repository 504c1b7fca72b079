using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Bonuses;

/// <summary>The card of one global bonus: what it gives and for how long, then its price or the time that is left.</summary>
public sealed class GBonusItem : Component
{
    readonly Label nameText = null!;
    readonly AddressableSpriteView icon = null!;
    readonly Label valueText = null!;
    readonly Label timeInfo = null!;
    readonly Node statusActive = null!;
    readonly PriceTag payButton = null!;

    /// <summary>Marks a bonus that the player cannot afford now.</summary>
    readonly Node levelUpBadge = null!;
    readonly AdsButton adsButton = null!;
    readonly Slider slider = null!;
    readonly Label sliderTextProgress = null!;
    IBonusValuesViewModel model = null!;
    TipsAnimationContainer? tips;
    Entity entity;

    /// <summary>It is written anew only when one of these has changed.</summary>
    (bool IsActive, float Progress, bool HasPrice, bool CanPay, bool WantsAds)? shown;

    /// <summary>Once for each card.</summary>
    public void InitActivation(IBonusValuesViewModel model, Entity entity, TipsAnimationContainer tips, Action onAds)
    {
        (this.model, this.entity, this.tips) = (model, entity, tips);
        Node.Name = entity.Get<GBonusContainer>().Id;
        nameText.Localize(model.TitleBonusKey);
        icon.SetSprite(model.Icon);
        Own(payButton.OnClick.Subscribe(_ => Pay().Forget()));
        if (entity.Get<GBonusContainer>().Bonus.ActivationCondition.Find<AdsViewConditionBonusTask>() != null)
        {
            adsButton.Init<GBonusCanvas>(tips);
            Own(adsButton.OnSuccess.Subscribe(_ => onAds()));
        }
        UpdateView();
    }

    public void UpdateView()
    {
        var before = shown;
        var now = (
            IsActive: model.IsCurrentActive,
            Progress: model.ProgressPercent,
            HasPrice: entity.Has<BonusPay>(),
            CanPay: model.IsAvailablePay,
            WantsAds: model.IsAvailableAds && !entity.Has<BonusPay>()
        );
        if ((shown = now) == before)
            return;
        valueText.Localize("GBONUS_GOLD", data: model.CurrentValue);
        statusActive.Active = now.IsActive;
        payButton.Show(now.HasPrice ? entity.Get<BonusPay>().Price : null);
        levelUpBadge.Active = now is { Progress: <= 0, HasPrice: true, CanPay: false };
        adsButton.Node.Active = now.WantsAds;
        if (now.WantsAds && before is { WantsAds: false })
            adsButton.Init<GBonusCanvas>(tips);
        slider.Node.Active = now.Progress > 0;
        slider.Value = now.Progress;
        sliderTextProgress.Text = model.TimeRemainder;
        timeInfo.Node.Active = now.Progress <= 0 && model.TimeFullOriginal != null;
        timeInfo.Localize("PLURAL_MINUTES", data: $"{model.TimeFullOriginal / 60:0}");
        if (!now.IsActive || before is not { IsActive: false })
            return;
        Feedback.Play(SfxKeys.levelUp);
        Feedback.Bounce(icon.Node);
    }

    /// <summary>A button for an advertisement has to be told each time that it comes into sight.</summary>
    protected override void Enabled()
    {
        if (shown is { WantsAds: true })
            adsButton.Init<GBonusCanvas>(tips);
    }

    async Task Pay()
    {
        if (!entity.Try<BonusPay>(out var pay) || !await Checkout.IsWanted(pay.Price, payButton.Node))
            return;
        if (model.IsAvailablePay)
            entity.Tag<TryBonusPayTag>();
        else
            DI.Need<IRouter>().OfferCurrency(pay.Price, payButton.Node);
    }
}
