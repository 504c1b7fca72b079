using Vendral.Game.Data;
using Vendral.Game.UI.Battle.End;
using Vendral.Game.UI.Battle.Speed;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

sealed class BattleScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<UnitPropertyAlert>(RoutKeys.Alerts.unitPropertyAlert, "ui/battle/UnitPropertyAlert");
        tables.Window<CategoryPropertyAlert>(RoutKeys.Alerts.propertyCategoryAlert, "ui/battle/PropertyCategoryAlert");
        tables.Page<BattleCanvas>(RoutKeys.Battle.main, "ui/battle/Main");
        tables.Page<PauseCanvas>(RoutKeys.Battle.pause, "ui/battle/Pause", hidesPrevious: false);
        tables.Page<CastSkillCanvas>(RoutKeys.Battle.castSkill, "ui/battle/CastSkill", hidesPrevious: false);
        tables.Page<SpawnBuildingCanvas>(
            RoutKeys.Battle.spawnBuilding,
            "ui/battle/SpawnBuilding",
            hidesPrevious: false
        );
        tables.Page<EndBattleCanvas>(RoutKeys.Battle.endBattle, "ui/battle/EndBattle");
        tables.Page<RewardInfoCanvas>(RoutKeys.Battle.rewardInfo, "ui/battle/RewardInfo", hidesPrevious: false);
        tables.Page<SpeedAlertCanvas>(RoutKeys.Battle.speedAlert, "ui/battle/SpeedAlert", hidesPrevious: false);
    }
}
