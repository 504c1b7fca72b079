using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>One figure on its post: here it is hired and gets its stars.</summary>
public sealed class TowerInfoCanvas : PageCanvas
{
    readonly TowerInfoItem infoItem = null!;
    readonly TowerInfoDescription infoDescription = null!;

    /// <summary>The player may come back from the shop, whose chests and gifts hold cards.</summary>
    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        var key = router.GetRoutArgData<string>(RoutArgKeys.Hub.TowerInfo.buildingId) ?? "";
        var card = HeroCard.Find(key) ?? throw new InvalidOperationException($"There is no card \"{key}\".");
        infoItem.Init(card, disp);
        infoDescription.Init(card, infoItem.OnGrown, disp);
    }

    public override void OnHide() => DI.Get<ISaveManager>("core")?.ForceSave();
}
