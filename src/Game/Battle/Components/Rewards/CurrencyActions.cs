using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Data.Blueprints;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Pays the player while a battle runs.</summary>
[Kind("AddCurrency")]
public sealed class AddCurrencyActionComponent : UpgradableAction<AddCurrencyAction>
{
    public float Value { get; init; }
    public CurrencyType CurrencyType { get; init; }

    protected override AddCurrencyAction CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value), overrides.GetValue(this, CurrencyType));
}

public sealed class AddCurrencyAction(float value, CurrencyType type) : UpgradableTask(value)
{
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleCurrencyManager> battleCurrencyManager = new();
    readonly LazyInject<MetaCurrencyManager> metaCurrencyManager = new();

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (battleManager.Value is not { } battle)
            return false;
        if (battle.IsBattle)
            _ =
                type == CurrencyType.Battle
                    ? battleCurrencyManager.Value.AddCurrency(type, Value)
                    : metaCurrencyManager.Value.AddCurrency(type, Value);
        return true;
    }
}

/// <summary>Fills the player's mana, whoever's skill it is; below 0 it takes some.</summary>
[Kind("AddMana")]
public sealed class AddManaActionComponent : UpgradableAction<AddManaAction>
{
    public float Value { get; init; }

    protected override AddManaAction CreateTask(OverridesContainer? overrides) => new(overrides.GetValue(this, Value));
}

public sealed class AddManaAction(float value) : UpgradableTask(value)
{
    static readonly Type[] playersPools = [typeof(ManaPool), typeof(ManaRegeneration), typeof(PlayerTag)];

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        foreach (var pool in world.Filter(playersPools))
            pool.Get<ManaPool>().AddValue(Value);
        return true;
    }
}
