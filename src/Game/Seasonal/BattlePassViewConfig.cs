/*
 * Gives each pass the pictures of its main view: Passes takes the first container whose
 * BattlePassId equals the pass's Id, or null where there is none.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BattlePass;

namespace Vendral.Game.Seasonal;

/// <summary>The pictures of each pass.</summary>
public sealed class BattlePassViewConfig : BaseConfig
{
    public List<BattlePassViewContainer> BattlePassContainerList { get; init; } = [];
}

public sealed class BattlePassViewContainer : IBattlePassMainViewConfig
{
    public int BattlePassId { get; set; }
    public required AddressableSprite PointsIcon { get; set; }
    public required AddressableSprite GameIcon { get; set; }
    public required AddressableSprite PaidGameIcon { get; set; }
    public required AddressableSprite Background { get; set; }
}
