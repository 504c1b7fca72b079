using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Bonuses;

/// <summary>Opens the bonuses, and says what those that run add to the gold.</summary>
public sealed class GBonusButton : UIButton
{
    readonly Node running = null!;
    readonly Label runningText = null!;
    readonly LazyInject<IGBonusUpgradeManager> bonuses = new();
    int? shown;

    public void Init(IRouter router, CompositeDisposable disp) =>
        OnClick.Subscribe(_ => router.GoTo(RoutKeys.Hub.gBonus)).AddTo(disp);

    protected override void Update()
    {
        base.Update();
        var percent = (int)MathF.Round(bonuses.Value.GetCurrencyUpgradePercent(CurrencyType.Soft) * 100);
        if (percent == shown)
            return;
        shown = percent;
        running.Active = percent > 0;
        runningText.Text = AmountUtils.ToPercentString($"+{percent}", "{0} %");
    }
}
