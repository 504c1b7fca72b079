using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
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
        if (battleManager.OrNull is not { } battle)
            return false;
        if (!battle.IsBattle)
            return true;
        if (type == CurrencyType.Battle)
            battleCurrencyManager.Value.AddCurrency(type, Value);
        else if (metaCurrencyManager.Value.AddCurrency(type, Value))
            Receipt.Write("skill", (Receipt.Money(type), Value));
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

/// <summary>Shows an amount above the invoker, as if it were paid.</summary>
[Kind("CreateRewardAlert")]
public sealed class CreateRewardAlertComponent : UpgradableAction<CreateRewardAlertAction>
{
    public float Value { get; init; }
    public CurrencyType CurrencyType { get; init; }

    protected override CreateRewardAlertAction CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value), overrides.GetValue(this, CurrencyType));
}

public sealed class CreateRewardAlertAction(float value, CurrencyType type) : UpgradableTask(value)
{
    static readonly Vector2 above = new(0, 2.7f);

    readonly LazyInject<IUnitsRewardContainer> container = new();

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (invoker.Try<Position>(out var place))
            container.OrNull?.CreateInfoItem([(type, Value)], place + above, false);
        return true;
    }
}

/// <summary>Drops something that the player has to tap.</summary>
[Kind("AddTapCurrency")]
public sealed class AddTapCurrencyActionComponent : UpgradableAction<AddTapCurrencyAction>
{
    public float Value { get; init; }
    public CurrencyType CurrencyType { get; init; }

    /// <summary>Seconds until it is gone.</summary>
    public float LiveTime { get; init; }

    protected override AddTapCurrencyAction CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, Value),
            overrides.GetValue(this, CurrencyType),
            overrides.GetValue(this, LiveTime)
        );
}

public sealed class AddTapCurrencyAction(float value, CurrencyType type, float liveTime) : UpgradableTask(value)
{
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<ITapRewardContainer> container = new();

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (battleManager.OrNull is not { } battle)
            return false;
        if (battle.IsBattle)
            container.OrNull?.CreateTapItem(
                new TapChanceData().SetData(type, Value, liveTime),
                invoker.Get<Position>()
            );
        return true;
    }
}
