/*
 * Passes what happens in the game on to the quests. Each sealed class binds one event key in its
 * constructor, and its OnEvent packs the values into one tuple led by an argument key, or sends
 * none. OnEventTrigger hands this to QuestsManager.ExecuteQuests. Triggers find a value by
 * matching the tuple's length, order and types, so a change here needs the same change in their
 * patterns, or they stop counting without an error.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// Lets quests know of one kind of events. Whoever makes such things happen has a module and calls its OnEvent; before
/// there are quests nobody hears it.
/// </summary>
public abstract class BaseEventsModule(EventKey eventKey)
{
    readonly LazyInject<QuestsManager> questsManager = new();

    /// <summary>
    /// While there is no manager the event is dropped, not kept for later. A tuple arrives as one
    /// element of args, and a call without values gives an empty array.
    /// </summary>
    protected void OnEventTrigger(params object[] args) => questsManager.OrNull?.ExecuteQuests(eventKey, args);
}

public sealed class StartAppEventModule() : BaseEventsModule(EventKeys.startApp)
{
    public void OnEvent() => OnEventTrigger();
}

public sealed class StartBattleEventModule() : BaseEventsModule(EventKeys.startBattle)
{
    public void OnEvent() => OnEventTrigger();
}

public sealed class EndBattleEventModule() : BaseEventsModule(EventKeys.endBattle)
{
    /// <summary>
    /// Each call adds 1 to the ended battles in BattleQuestTrigger, so a battle must report its end
    /// just once.
    /// </summary>
    public void OnEvent() => OnEventTrigger();
}

public sealed class KillEnemyEventModule() : BaseEventsModule(EventKeys.killEnemy)
{
    /// <summary>
    /// Plain enemies are told as well, with false; boss quests match only true.
    /// </summary>
    public void OnEvent(bool isBoss) => OnEventTrigger((EventArgsKeys.KillEnemy.isBoss, isBoss));
}

/// <summary>For what a battle earns, and for what an advertisement adds to it.</summary>
public sealed class TakeBattleCurrencyEventModule()
    : BaseEventsModule(EventKeys.takeBattleCurrency),
        ITakeBattleCurrencyListener
{
    /// <summary>
    /// Sends the bare double, because the quests' pattern tests for double and would pass over a
    /// PDouble.
    /// </summary>
    public void OnEvent(CurrencyType type, PDouble value) =>
        OnEventTrigger((EventArgsKeys.TakeBattleCurrency.currencyValue, type, value.Value));
}

public sealed class TakeCurrencyMineEventModule() : BaseEventsModule(EventKeys.takeCurrencyMine)
{
    public void OnEvent(CurrencyType type, double value) =>
        OnEventTrigger((EventArgsKeys.TakeCurrencyMine.currencyValue, type, value));
}

public sealed class UpgradeMetaPropertyEventModule() : BaseEventsModule(EventKeys.upgradeMetaProperty)
{
    public void OnEvent(UnitPropertyKey key, int newLvl, UnitPropertyCategoryKey? categoryKey) =>
        OnEventTrigger((EventArgsKeys.UpgradeMetaProperty.data, key, newLvl, categoryKey));
}

public sealed class UpgradeMetaCategoryEventModule() : BaseEventsModule(EventKeys.upgradeMetaCategory)
{
    /// <summary>
    /// One event stands for the whole category. Its properties go as an array, the type that the
    /// argument key names.
    /// </summary>
    public void OnEvent(UnitPropertyGroup group, int newLvl, UnitPropertyCategoryKey categoryKey) =>
        OnEventTrigger(
            (
                EventArgsKeys.UpgradeMetaCategory.unitPropertyArray,
                group,
                group.Properties.ToArray(),
                newLvl,
                categoryKey
            )
        );
}

public sealed class UpgradeLabPropertyEventModule() : BaseEventsModule(EventKeys.labUpgradeProperty)
{
    public void OnEvent() => OnEventTrigger();
}

public sealed class ViewAdsEventModule() : BaseEventsModule(EventKeys.viewAds)
{
    public void OnEvent() => OnEventTrigger();
}

public sealed class GetRewardQuestEventModule() : BaseEventsModule(EventKeys.getRewardForQuest)
{
    public void OnEvent() => OnEventTrigger();
}

public sealed class UpgradeHeroEventModule() : BaseEventsModule(EventKeys.upgradeHero)
{
    public void OnEvent(int newLvl) => OnEventTrigger((EventArgsKeys.UpgradeHero.level, newLvl));
}
