using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections;

/// <summary>One card in the limelight: here it is bought and raised.</summary>
public sealed class HeroInfoCanvas : PageCanvas, ITutorialTarget
{
    readonly HeroInfoItem infoItem = null!;
    readonly HeroInfoDescription infoDescription = null!;

    /// <summary>The player may come back from the shop, whose chests and gifts hold cards.</summary>
    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        var key = router.GetRoutArgData<string>(RoutArgKeys.Hub.HeroInfo.key) ?? "";
        var card = HeroCard.Find(key) ?? throw new InvalidOperationException($"There is no card \"{key}\".");
        infoItem.Init(card, disp);
        infoDescription.Init(card, infoItem.OnGrown, disp);
    }

    public override void OnHide() => DI.Get<ISaveManager>("core")?.ForceSave();

    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key == TutorialTriggerKey.UpgradeHero ? infoItem.UpgradeButton : null;
}
