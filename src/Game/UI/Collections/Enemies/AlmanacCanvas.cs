/*
 * Passes a choice along a chain: a race tab refilters the list, the list picks an enemy and
 * reports him, and the page shows him in the info panel. The tabs and the list don't know each
 * other; the page's Init joins them.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections.Enemies;

/// <summary>The programme that lists the enemies whom the player has met, or meets next.</summary>
public sealed class AlmanacCanvas : PageCanvas
{
    readonly EnemyFilterContainer filterContainer = null!;
    readonly EnemyCollectionContainer collectionContainer = null!;
    readonly EnemyInfo enemyInfo = null!;

    public override async Task Init()
    {
        await base.Init();
        filterContainer.OnFilterUpdated.Subscribe(collectionContainer.UpdateFilter).AddTo(disp);
        collectionContainer.OnClickEnemy.Subscribe(ShowEnemy).AddTo(disp);
        // Comes after both subscriptions, so that a tab chosen during this call already finds the
        // list and the panel listening.
        filterContainer.Init(disp);
    }

    /// <summary>
    /// Null comes from the list when the chosen race has nobody known.
    /// </summary>
    void ShowEnemy(KnownEnemy? enemy)
    {
        enemyInfo.Node.Active = enemy != null;
        if (enemy != null)
            enemyInfo.UpdateInfo(enemy);
    }
}

/// <summary>A tab for each race.</summary>
public sealed class EnemyFilterContainer : TabRow<RaceType>
{
    public Observable<RaceType> OnFilterUpdated => OnChosen;

    protected override RaceType First => RaceType.Rogue;
}

public sealed class EnemyFilterButton : TabButton<RaceType>;
