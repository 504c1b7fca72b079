using Vendral.Game.Meta.Perks;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

// The life of a global bonus: it is offered, opens, runs the rewards of its level, and is closed again.

/// <summary>Closes those whose end came in the last pass.</summary>
sealed class GBonusCancelSystem : ISystem
{
    [With(typeof(GBonusContainer), typeof(GBonusAllCancelTag)), Without(typeof(Destroy))]
    readonly Filter cancelMainFilter = null!;

    public void Run()
    {
        foreach (var entity in cancelMainFilter)
        {
            var bonus = entity.Get<GBonusContainer>().Bonus;
            GBonusConditionsOfActionSystem.TakeRewardsBack(entity);
            bonus.CancelConditions(entity);
            entity.Remove<CancelExecutingTag>();
            entity.Remove<GBonusOpenTag>();
            entity.Remove<BonusProcessTag>();
            entity.Remove<GBonusCreateTriggersTag>();
            entity.Remove<ReadyToActivateTag>();
            entity.Remove<ExecutingTag>();
            entity.Remove<GBonusRewardNotApplyTag>();
            entity.Remove<GBonusAllCancelTag>();
            DebugUtils.LogMsg(this, $"Полная отмена {bonus.Id}");
        }
    }
}

sealed class BonusTriggerSystem
    : PerkTriggerSystem<GBonusContainer, GBonusOpenTag, GBonusLevel, GBonusCreateTriggersTag>;

sealed class AdsTriggerSystem : ISystem
{
    [With(typeof(AdsEventSuccessTag))]
    readonly Filter adsFilter = null!;

    [With(typeof(GBonusContainer)), Without(typeof(Destroy), typeof(BonusProcessTag))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var news in adsFilter)
        {
            foreach (var bonus in filter)
                bonus.Tag<AdsEventSuccessOneFrameTag>();
            news.Tag<Destroy>();
        }
    }
}

/// <summary>Opens the bonuses whose conditions hold, and offers the others. To pay is one of the conditions.</summary>
sealed class GBonusActivationSystem : ISystem
{
    [With(typeof(GBonusContainer)), Without(typeof(GBonusOpenTag))]
    readonly Filter filterToOpen = null!;

    public void Run()
    {
        foreach (var entity in filterToOpen)
        {
            var bonus = entity.Get<GBonusContainer>().Bonus;
            var opens = bonus.StartExecutionCheckActivateProcess(entity);
            if (entity.Try<BonusViewValuesModel>(out var view) && view.ViewModel.CurrentLevel != 0)
                view.ViewModel.SetCurrentLevel(0);
            entity.Tag<GBonusOpenTag>(opens);
            entity.Tag<GBonusPrepareConditionTag>(!opens && !bonus.IsHidden);
        }
    }
}

/// <summary>Decides whether the rewards of an open bonus apply, and those of which level.</summary>
sealed class GBonusConditionsOfActionSystem : ISystem
{
    [With(typeof(GBonusContainer), typeof(GBonusOpenTag)), Without(typeof(CancelExecutingTag))]
    readonly Filter filterConditionCheck = null!;

    public static void TakeRewardsBack(Entity entity)
    {
        entity.Get<GBonusContainer>().Runner.StartCancelProcess();
        entity.Remove<GBonusRewardApplyTag>();
        entity.Remove<GBonusLevel>();
        entity.Remove<GBonusLevelMaxTag>();
        entity.Remove<GBonusNextLevel>();
    }

    public void Run()
    {
        foreach (var entity in filterConditionCheck)
        {
            var bonus = entity.Get<GBonusContainer>().Bonus;
            var level = bonus.StartExecutionConditionsLevelProcess(entity);
            var applies = bonus.RewardCheckCancelContainer(level, entity);
            entity.Tag<GBonusRewardNotApplyTag>(!applies);
            if (applies)
                Apply(entity, bonus, level);
            else
                TakeRewardsBack(entity);
        }
    }

    static void Apply(Entity entity, GBonusInfo bonus, int level)
    {
        entity.Tag<GBonusRewardApplyTag>();
        if (entity.Try<GBonusLevel>(out var known) && level <= known.CurrentLevel)
            return;
        entity.Tag<GBonusUpgradeEventTag>();
        entity.Set(new GBonusLevel(level));
        entity.Set(new GBonusNextLevel(bonus.GetNextLevel(level)));
        entity.Tag<GBonusLevelMaxTag>(level >= bonus.MaxLevelUpgrades);
        if (entity.Try<BonusViewValuesModel>(out var view))
            view.ViewModel.SetCurrentLevel(level);
    }
}

sealed class GBonusActivateSystem : PerkActivateSystem<GBonusContainer, GBonusLevel, GBonusAllCancelTag>;

sealed class GBonusExecutionSystem : PerkExecutionSystem<GBonusContainer>;

sealed class GBonusEventSystem : PerkEventSystem<GBonusContainer, GBonusUpgradeEventTag>
{
    readonly LazyInject<IGBonusUpgradeManager> bonusManager = new();

    protected override bool TrySend(string id)
    {
        bonusManager.OrNull?.SendUpgradeEvent(id);
        return bonusManager.OrNull != null;
    }
}

/// <summary>Asks whether an open bonus goes on, which is also where its timer starts.</summary>
sealed class GBonusCancelActivationSystem : ISystem
{
    [With(typeof(GBonusContainer), typeof(GBonusOpenTag)), Without(typeof(Destroy))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
            if (!entity.Get<GBonusContainer>().Bonus.StartCheckCancelToActivate(entity))
                entity.Tag<GBonusAllCancelTag>();
    }
}
