using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Debug;

/// <summary>Tells the quests of things that did not happen.</summary>
public sealed class DebugQuests : DebugControl
{
    const long Hour = 3600;
    const double Loot = 100;

    readonly Node events = null!;
    readonly Button showButton = null!;
    readonly Button closeButton = null!;
    readonly Button resetAllQuestButton = null!;
    readonly Button sendKillEnemyButton = null!;
    readonly Button sendKillBossButton = null!;
    readonly Button addTimeButton = null!;
    readonly Button sendEndBattleButton = null!;
    readonly Button sendTakeSoftBattleButton = null!;
    readonly Button sendTakeBattleBattleButton = null!;
    readonly Button sendUpgradeAnyLabButton = null!;
    readonly Button sendUpgradeAnyHeroButton = null!;
    int upgradeHeroLvl = 1;

    static QuestsManager Quests => DI.Need<QuestsManager>();

    protected override void Init() => ShowEvents(false);

    protected override void Created()
    {
        showButton.Clicked += () => ShowEvents(true);
        closeButton.Clicked += () => ShowEvents(false);
        Do(resetAllQuestButton, Quests.ForceResetAllQuests);
        Do(sendKillEnemyButton, () => new KillEnemyEventModule().OnEvent(isBoss: false));
        Do(sendKillBossButton, () => new KillEnemyEventModule().OnEvent(isBoss: true));
        Do(
            addTimeButton,
            () => Quests.ExecuteQuests(EventKeys.updateTotalTime, (EventArgsKeys.UpdateTotalTime.value, Hour))
        );
        Do(sendEndBattleButton, new EndBattleEventModule().OnEvent);
        Do(sendTakeSoftBattleButton, () => new TakeBattleCurrencyEventModule().OnEvent(CurrencyType.Soft, Loot));
        Do(sendTakeBattleBattleButton, () => new TakeBattleCurrencyEventModule().OnEvent(CurrencyType.Battle, Loot));
        Do(sendUpgradeAnyLabButton, new UpgradeLabPropertyEventModule().OnEvent);
        Do(sendUpgradeAnyHeroButton, () => new UpgradeHeroEventModule().OnEvent(++upgradeHeroLvl));
    }

    void ShowEvents(bool value) =>
        (events.Active, closeButton.Node.Active, showButton.Node.Active) = (value, value, !value);
}
