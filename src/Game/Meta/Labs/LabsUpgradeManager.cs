using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

/// <summary>What the game asks of the laboratory. Found in the root "core"; a battle that is only tried out has none.</summary>
public interface ILabsUpgradeManager
{
    /// <summary>A lab's percentage has risen, or was put in place after a start.</summary>
    Observable<LabPropertyKey> UpgradeLab { get; }
    MetaLabPropertiesInfo State { get; }

    /// <summary>What the laboratory adds to a property of the castle, as a fraction.</summary>
    float GetUnitPropertyUpgradePercent(UnitPropertyKey key);

    /// <summary>The laboratory as a whole is open.</summary>
    bool IsAvailableLabButton();

    bool HasOpenAnyLab();

    /// <summary>How many labs could begin a level now.</summary>
    int GetUpgradeAvailableCount();

    void SendUpgradeEvent(LabPropertyKey key);
}

public sealed class LabsUpgradeManager : ILabsUpgradeManager
{
    readonly Subject<LabPropertyKey> upgradeLab = new();
    readonly LazyInject<BattleUpgradeManager> battleUpgrades = new();

    public LabsUpgradeManager()
    {
        var game = DI.Need<IGameController>();
        State = game.State.MetaState.LabPropertiesInfo;
        State.CreateEntitiesCache(game.World);
        DI.Add<ILabsUpgradeManager>(this, "core");
        DebugUtils.Log(nameof(LabsUpgradeManager), "Initialized");
    }

    public Observable<LabPropertyKey> UpgradeLab => upgradeLab;
    public MetaLabPropertiesInfo State { get; }

    public float GetUnitPropertyUpgradePercent(UnitPropertyKey key)
    {
        var (labs, percent) = (State.EntitiesCache, 0f);
        for (var i = 0; i < labs.Count; i++)
            if (labs[i].Try<LabUpgradeValues>(out var values))
                percent += values.UnitPropertyValues?.GetValueOrDefault(key) ?? 0;
        return percent / 100;
    }

    public bool IsAvailableLabButton() => State.MainEntityCache.Any(main => main.Has<MainLabOpenTag>());

    public bool HasOpenAnyLab() => State.EntitiesCache.Any(lab => lab.Has<LabOpenTag>());

    public int GetUpgradeAvailableCount() =>
        State.EntitiesCache.Count(lab => lab.Try<LabViewValuesModel>(out var view) && view.ViewModel.CanBegin);

    public void SendUpgradeEvent(LabPropertyKey key)
    {
        // a battle that goes on shows the new value in its rows, so its castles must have it, too
        if (State.GetProperty(key) is { } lab)
            foreach (var property in lab.RaisedProperties)
                battleUpgrades.OrNull?.Refresh(property);
        upgradeLab.OnNext(key);
    }
}
