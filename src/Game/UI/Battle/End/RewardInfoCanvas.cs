using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.End;

/// <summary>Tells what one reward is good for, and shows how much of everything the player has.</summary>
public sealed class RewardInfoCanvas : WindowCanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly AddressableSpriteView[] icons = [];
    readonly Label title = null!;
    readonly Label description = null!;

    /// <summary>Holds the amount.</summary>
    readonly Node infoContainer = null!;
    readonly Label amount = null!;

    public override async Task Init()
    {
        await base.Init();
        var reward = router.GetRoutArgData<RewardItem.RewardViewData>(RoutArgKeys.Battle.RewardInfo.viewData).Needed();
        title.Localize(reward.Name);
        description.Localize(reward.Description);
        infoContainer.Active = reward.CurrencyType != CurrencyType.None;
        amount.Text = reward.Amount;
        foreach (var icon in icons)
            icon.SetSprite(reward.Icon);
        var views = UiConfig.Current.CurrenciesConfig;
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), views, router);
    }

    /// <summary>The end screen below cannot be left by the back button, but this can.</summary>
    public override void OnShow() => router.LockBackPress(false);
}
