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
    bool wasLastChance;

    protected override void UpdateView(T alert)
    {
        timer.Inject(alert.BattlePassInstance);
        offers.Inject(alert.BattlePassInstance);
        offers.Bought += Hide;
        UpdateGraphics(alert.BattlePassInstance);
    }

    protected override void Update()
    {
        if (Alert?.BattlePassInstance is { } pass && IsLastChance(pass) != wasLastChance)
            UpdateGraphics(pass);
    }

    protected override void ProcessClose()
    {
        if (!offers.IsBusy)
            Hide();
    }

    static bool IsLastChance(IBattlePassInstance pass) => pass is SeasonBattlePassInstance { IsEndTimeActivated: true };

    void UpdateGraphics(IBattlePassInstance pass)
    {
        wasLastChance = IsLastChance(pass);
        var name = wasLastChance ? "BATTLE_PASS_MAIN_TITLE_END_TIME" : "BATTLE_PASS_MAIN_TITLE";
        title.Text = VNGC.Localization.Get(name);
        gameIcon.SetSprite(pass.Emblem);
        descriptionText.Localize(pass.DescriptionKey);
    }
}

public sealed class BattlePassInfoAlertController : PassInfoAlertController<BattlePassInfoAlert>;

public sealed class BattlePassSeasonInfoAlertController : PassInfoAlertController<BattlePassSeasonInfoAlert>;
