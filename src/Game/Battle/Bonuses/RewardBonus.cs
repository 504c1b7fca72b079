using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;
using static Vendral.Game.Battle.Bonuses.TypeRewardData;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>A bonus that the player may pick. It lasts until the battle ends.</summary>
[Kind]
public abstract class RewardBonus : ScriptableEntity
{
    public AddressableSprite? Img { get; init; }
    public LocalizeKey Name { get; init; } = new();

    /// <summary>Takes <see cref="GetShownValue"/> as its number, and may say what a shot does now, as {1}.</summary>
    public LocalizeKey Desc { get; init; } = new();
    public IReadOnlyList<RewardData> Data { get; init; } = [];

    /// <summary>An offer has one of each group before it has a second of any.</summary>
    public string Group { get; init; } = "";

    /// <summary>Offers leave it out until all of them hold.</summary>
    public Condition[] Conditions { get; init; } = [];

    public abstract TypeReward TypeReward { get; }

    /// <summary>The values without which it cannot act.</summary>
    public abstract TypeRewardData[] Needs { get; }

    /// <summary>What its card promises: an amount, or so many percent.</summary>
    /// <param name="shot">The damage that one of the player's castles does now.</param>
    public abstract float GetShownValue(float shot);

    public bool CheckCondition() => Array.TrueForAll(Conditions, condition => condition.CheckCondition());

    public RewardData? GetRewardData(TypeRewardData kind) => Data.FirstOrDefault(data => data.TypeRewardData == kind);

    public float GetValue(TypeRewardData kind) =>
        GetRewardData(kind)?.Value ?? throw new InvalidOperationException($"The bonus {Id} has no value {kind}.");
}

public sealed class RewardHeal : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.Heal;
    public override TypeRewardData[] Needs => [HP];

    public override float GetShownValue(float shot) => GetValue(HP);
}

public sealed class RewardHP : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.HP;
    public override TypeRewardData[] Needs => [HP];

    public override float GetShownValue(float shot) => GetValue(HP);
}

public sealed class RewardPower : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.Power;
    public override TypeRewardData[] Needs => [Damage];

    public override float GetShownValue(float shot) => shot + GetValue(Damage);
}

public sealed class RewardMultiShot : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.MultiShot;
    public override TypeRewardData[] Needs => [Procent];

    public override float GetShownValue(float shot) => 100 * GetValue(Procent);
}

public sealed class RewardDoubleAttack : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.DoubleAttack;
    public override TypeRewardData[] Needs => [Procent, Delay];

    public override float GetShownValue(float shot) => 100 * GetValue(Procent);
}

public sealed class RewardExplisonEnemy : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.ExplosionEnemy;
    public override TypeRewardData[] Needs => [Damage, Radius];

    public override float GetShownValue(float shot) => shot * GetProcentDamage();

    public float GetRadius() => GetValue(Radius);

    /// <summary>A factor on the castle's power.</summary>
    public float GetProcentDamage() => GetValue(Damage);
}

public sealed class RewardLifestealForKill : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.LifestealForKill;
    public override TypeRewardData[] Needs => [HP];

    public override float GetShownValue(float shot) => 100 * GetProcentHeal();

    /// <summary>A factor on the whole health of the fallen.</summary>
    public float GetProcentHeal() => GetValue(HP);
}

/// <summary>The player's mana comes faster.</summary>
public sealed class RewardMana : RewardBonus
{
    public override TypeReward TypeReward => TypeReward.Mana;
    public override TypeRewardData[] Needs => [Procent];

    public override float GetShownValue(float shot) => 100 * GetValue(Procent);
}

/// <summary>A card is played for no mana, as strong as the player's own, or of the first level.</summary>
public sealed class RewardCard : RewardBonus
{
    public UnitBlueprintData Card { get; init; } = null!;

    /// <summary>On so many, those with most enemies. One is enough for a spell that acts on the whole field.</summary>
    public int Lanes { get; init; } = int.MaxValue;

    public override TypeReward TypeReward => TypeReward.Card;
    public override TypeRewardData[] Needs => [];

    /// <summary>Its words have no number.</summary>
    public override float GetShownValue(float shot) => 0;
}

public sealed class RewardData
{
    public TypeRewardData TypeRewardData { get; init; }
    public float Value { get; init; }
}

public enum TypeReward
{
    SoftCurrency = 1,
    HardCurrency = 2,
    BattleCurrency = 3,
    Heal = 4,
    MultiShot = 5,
    Power = 6,
    HP = 7,
    DoubleAttack = 8,
    ExplosionEnemy = 9,
    LifestealForKill = 10,
    Mana = 11,
    Card = 12,
}

public enum TypeRewardData
{
    /// <summary>A chance from 0 to 1.</summary>
    Procent = 0,
    HP = 1,
    Damage = 2,

    /// <summary>Milliseconds.</summary>
    Delay = 3,
    Radius = 4,
}
