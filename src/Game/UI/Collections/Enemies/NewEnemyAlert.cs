/*
 * Takes a list of enemies from the route's arguments and steps through it with one button, which
 * closes the window after the last. ShowEnemy is the only place that moves the index, and it
 * renews the info panel and the dots together, so the three agree.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.UI.Collections.Enemies;

/// <summary>Introduces the enemies of a battle whom the player has not met, one at a time, while the battle waits.</summary>
public sealed class NewEnemyAlert : WindowCanvas
{
    readonly UIButton nextButton = null!;
    readonly Node pointItem = null!;
    readonly Node parentPoints = null!;
    readonly EnemyInfo enemyInfo = null!;
    List<KnownEnemy> newEnemies = [];
    int currentIndex;

    public override async Task Init()
    {
        await base.Init();
        newEnemies = router.GetRoutArgData<List<KnownEnemy>>(RoutArgKeys.Alerts.NewEnemyAlert.newEnemies).Needed();
        nextButton.OnClick.Subscribe(_ => NextEnemy()).AddTo(disp);
        parentPoints.Active = newEnemies.Count > 1;
        // Needs at least one enemy in the list, since it reads the first at once.
        ShowEnemy(0);
    }

    void NextEnemy()
    {
        // With three enemies the taps at index 0 and 1 lead on; at index 2, 2 + 1 is not below 3,
        // and the window goes.
        if (currentIndex + 1 < newEnemies.Count)
            ShowEnemy(currentIndex + 1);
        else
            GoBack();
    }

    void ShowEnemy(int index)
    {
        currentIndex = index;
        enemyInfo.UpdateInfo(newEnemies[index]);
        // The dots are filled anew at each step, and the lit one is found by comparing enemies,
        // not positions.
        parentPoints.Fill(
            newEnemies,
            pointItem,
            (point, enemy) => point.Need<PointItem>().ChangeState(enemy == newEnemies[index])
        );
    }
}

/// <summary>One of the dots that count pages.</summary>
public sealed class PointItem : Component
{
    readonly Node activeState = null!;
    readonly Node inactiveState = null!;

    public void ChangeState(bool state) => (activeState.Active, inactiveState.Active) = (state, !state);
}
