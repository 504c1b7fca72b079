using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Tells what a pass is and sells it. It cannot be closed while a purchase runs.</summary>
public abstract class PassInfoAlertController<T> : FadingAlertController<T>
    where T : BattlePassAlert
{
    readonly Label title = null!;
    readonly AddressableSpriteView gameIcon = null!;
    readonly PassTimer timer = null!;
    readonly Label descriptionText = null!;
    readonly PassOffers offers = null!;
    string? shownKey;

    protected override void UpdateView(T alert)
    {
        timer.Inject(alert.BattlePassInstance);
        offers.Inject(alert.BattlePassInstance);
        offers.Bought += Hide;
        UpdateGraphics(alert.BattlePassInstance);
    }

    protected override void Update()
    {
        if (Alert?.BattlePassInstance is { } pass && pass.DescriptionKey != shownKey)
            UpdateGraphics(pass);
    }

    protected override void ProcessClose()
    {
        if (!offers.IsBusy)
            Hide();
    }

    void UpdateGraphics(IBattlePassInstance pass)
    {
        var isLastChance = pass is SeasonBattlePassInstance { IsEndTimeActivated: true };
        title.Text = VNGC.Localization.Get(isLastChance ? "BATTLE_PASS_MAIN_TITLE_END_TIME" : "BATTLE_PASS_MAIN_TITLE");
        gameIcon.SetSprite(pass.Emblem);
        shownKey = pass.DescriptionKey;
        descriptionText.Localize(shownKey);
    }
}

public sealed class BattlePassInfoAlertController : PassInfoAlertController<BattlePassInfoAlert>;

public sealed class BattlePassSeasonInfoAlertController : PassInfoAlertController<BattlePassSeasonInfoAlert>;
