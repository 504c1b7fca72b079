/*
 * Ties each route key of this subject to the canvas class that runs it and to the path of its
 * layout. NewEnemyAlert is a WindowCanvas and so goes in as a window; the others go in as pages,
 * as AlmanacCanvas, a PageCanvas, does.
 */
using Vendral.Game.Data;
using Vendral.Game.UI.Collections.Enemies;
using Vendral.Game.UI.Collections.Towers;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

sealed class CollectionsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<NewEnemyAlert>(RoutKeys.Alerts.newEnemyAlert, "ui/collections/NewEnemyAlert");
        tables.Page<AlmanacCanvas>(RoutKeys.Hub.almanac, "ui/collections/Almanac");
        tables.Page<HeroesCanvas>(RoutKeys.Hub.hubHeroesPage, "ui/collections/HubHeroesPage");
        tables.Page<HeroInfoCanvas>(RoutKeys.Hub.heroInfo, "ui/collections/HeroInfo");
        tables.Page<TowersCanvas>(RoutKeys.Hub.hubTowersPage, "ui/collections/HubTowersPage");
        tables.Page<TowerInfoCanvas>(RoutKeys.Hub.towerInfo, "ui/collections/TowerInfo");
    }
}
