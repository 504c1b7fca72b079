using Vendral.Game.Meta.Perks;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

// The life of a lab: its main lab opens, it opens, and each level that it reaches runs its rewards.

sealed class MainLabConditionsOpenSystem : ISystem
{
    [With(typeof(MainLabContainer)), Without(typeof(MainLabOpenTag))]
    readonly Filter mainFilter = null!;

    [With(typeof(LabContainer), typeof(IdMainLab)), Without(typeof(MainLabOpenTag))]
    readonly Filter labsFilter = null!;

    public void Run()
    {
        foreach (var entity in mainFilter)
        {
            var main = entity.Get<MainLabContainer>().MainLab;
            if (!main.StartExecutionOpenConditionsProcess(entity))
                continue;
            entity.Tag<MainLabOpenTag>();
            foreach (var lab in labsFilter)
                if (lab.Get<IdMainLab>().Id == main.Id)
                    lab.Tag<MainLabOpenTag>();
        }
    }
}

sealed class LabCancelSystem : ISystem
{
    [With(typeof(LabContainer), typeof(CancelExecutingTag)), Without(typeof(Destroy))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
        {
            entity.Get<LabContainer>().Runner.StartCancelProcess();
            entity.Remove<CancelExecutingTag>();
        }
    }
}

sealed class LabConditionsOpenSystem : ISystem
{
    [With(typeof(LabContainer), typeof(MainLabOpenTag)), Without(typeof(LabOpenTag))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
            if (entity.Get<LabContainer>().Lab.StartExecutionOpenConditionsProcess(entity))
                entity.Tag<LabOpenTag>();
    }
}

/// <summary>Asks the conditions of the next level, which is also where fees are paid and timers run.</summary>
sealed class LabConditionsLevelSystem : ISystem
{
    [With(typeof(LabContainer), typeof(LabOpenTag)), Without(typeof(LabLevelMaxTag))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
        {
            var lab = entity.Get<LabContainer>().Lab;
            var level = lab.StartExecutionConditionsLevelProcess(entity);
            if (entity.Try<LabLevel>(out var known) && level <= known.CurrentLevel)
                continue;
            var next = lab.GetNextLevel(level);
            entity.Set(new LabLevel(level));
            entity.Set(new LabNextLevel(next));
            entity.Tag<LabLevelMaxTag>(level >= lab.MaxLevelUpgrades);
            if (!entity.Try<LabViewValuesModel>(out var view))
                continue;
            view.ViewModel.SetCurrentLevel(level);
            view.ViewModel.SetNextLevel(next);
        }
    }
}

sealed class LabTriggerSystem : PerkTriggerSystem<LabContainer, LabOpenTag, LabLevel, LabCreateTriggersTag>;

sealed class LabActivateSystem : PerkActivateSystem<LabContainer, LabLevel, CancelExecutingTag>;

sealed class LabsExecutionSystem : PerkExecutionSystem<LabContainer>;

sealed class LabEventSystem : PerkEventSystem<LabContainer, LabUpgradeEventTag>
{
    readonly LazyInject<ILabsUpgradeManager> labManager = new();

    protected override bool TrySend(string id)
    {
        labManager.OrNull?.SendUpgradeEvent(id);
        return labManager.OrNull != null;
    }
}
