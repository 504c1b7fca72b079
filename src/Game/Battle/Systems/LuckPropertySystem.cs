using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Now and then raises one of the castle's properties for nothing, once the player has opened luck.</summary>
sealed class LuckPropertySystem : ISystem
{
    const string LuckGroupKey = "d855c0df363145b89f80bc227b6dbc08";

    static readonly Vector2 aboveCastle = new(0, 3);

    [With(typeof(MainPlayerCastleTag), typeof(Position))]
    readonly Filter castles = null!;

    [With(typeof(ResetSkillsTag))]
    readonly Filter resets = null!;

    [With(typeof(UpgradeCategoryEffect))]
    readonly Filter categoryEffects = null!;

    [With(typeof(UpgradePropertyEffect))]
    readonly Filter propertyEffects = null!;
    readonly World world = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<BattleUpgradeManager> upgradeManager = new();
    readonly LazyInject<IUnitsRewardContainer> container = new();
    readonly LazyInject<BattleVfxController> vfx = new();
    Entity timer;

    void ISystem.Init()
    {
        categoryEffects.Entered += e => Shine(e.Get<UpgradeCategoryEffect>().Group.Id == LuckGroupKey);
        propertyEffects.Entered += e =>
            Shine(
                e.Get<UpgradePropertyEffect>().Key is var k
                    && (k == UnitPropertyKeys.luckChance || k == UnitPropertyKeys.luckCooldown)
            );
    }

    public void Run()
    {
        if (
            state.OrNull?.PropertiesInfo is not { } properties
            || !properties.HasProperty(UnitPropertyKeys.luckChance)
            || !properties.HasProperty(UnitPropertyKeys.luckCooldown)
        )
            return;
        var cooldown = properties.GetValue(UnitPropertyKeys.luckCooldown);
        if (!timer.Exists || resets.Count > 0)
        {
            timer = world.CreateEntity(EntityType.Battle);
            timer.Get<Timer>().Init(cooldown, cooldown, true);
            return;
        }
        var chance = properties.GetValue(UnitPropertyKeys.luckChance);
        if (chance <= 0 || !timer.Get<Timer>().IsCompleted)
            return;
        timer.Get<Timer>().Init(cooldown, cooldown, true);
        if (new Chance(chance).Check)
            Upgrade(properties);
    }

    void Upgrade(BattlePropertiesInfo properties)
    {
        var open = properties.OpenedProperties.Where(k => !properties.GetProperty(k).Needed().IsMaxLevel).ToList();
        if (open.Count == 0)
            return;
        var key = open[BattleRandom.Rng.Range(0, open.Count)];
        DebugUtils.LogMsg(this, $"Upgrading property {key}");
        upgradeManager.Value.Upgrade(key, "", 1, true);
        foreach (var castle in castles)
            container.OrNull?.CreatePropReward(key, castle.Get<Position>() + aboveCastle, false);
        Shine(true);
    }

    void Shine(bool isLuck)
    {
        if (isLuck)
            foreach (var castle in castles)
                vfx.OrNull?.CreateVfx(VfxKeys.Base.rainbow, castle.Get<Position>() + aboveCastle, world);
    }
}
