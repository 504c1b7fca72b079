using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.BattlePass;

public abstract class BattlePassAlert(IBattlePassInstance pass) : Alert
{
    public IBattlePassInstance BattlePassInstance => pass;
}

/// <summary>Tells what a regular pass is, and sells it.</summary>
public sealed class BattlePassInfoAlert(IBattlePassInstance pass) : BattlePassAlert(pass);

/// <summary>The same for a season, with the offers of its last chance.</summary>
public sealed class BattlePassSeasonInfoAlert(IBattlePassInstance pass) : BattlePassAlert(pass);

/// <summary>Offers the present stage for crystals.</summary>
public sealed class StageSkipAlert(IBattlePassInstance pass) : BattlePassAlert(pass);

public sealed class BattlePassPurchasedAlert(IBattlePassInstance pass) : BattlePassAlert(pass);
