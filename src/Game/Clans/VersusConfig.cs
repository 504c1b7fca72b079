using Vendral.Clans.Versus;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Clans;

/// <summary>The map, the prices and the chests of the versus event.</summary>
public sealed class VersusConfig : BaseConfig, IVersusEventConfig
{
    public int BattleDelayTimer { get; init; }
    public int GetInfoRepeatCounter { get; init; }
    public IReadOnlyList<double> TimeEnergyRestorePrices { get; init; } = [];

    /// <summary>What a win does to the boss.</summary>
    public int BossScore { get; init; }
    public IReadOnlyList<VersusPoint> Points { get; init; } = [];

    /// <summary>From that of the first place on.</summary>
    public IReadOnlyList<VersusChest> Chests { get; init; } = [];

    /// <summary>All places behind the last chest get that one.</summary>
    public VersusChest ChestOf(int place) => Chests[Math.Clamp(place, 1, Chests.Count) - 1];
}

public sealed class VersusPoint : IVersusEventMapPoint
{
    public int Id { get; init; }
    public string Type { get; init; } = "";
    public LocalizeKey Name { get; init; } = new();
    public bool IsBossPoint { get; init; }

    /// <summary>The act that the player must have reached.</summary>
    public double RestrictValue { get; init; }
}

public sealed class VersusChest : IVersusEventChest
{
    public int ClanPlace { get; init; }

    /// <summary>Worth so many crystals.</summary>
    public double Gold { get; init; }
    public double Crystals { get; init; }
    public double Keys { get; init; }

    public IReadOnlyList<IVersusEventRewardConfig> Rewards =>
        [
            new VersusReward(
                "gold",
                new SoftCurrencyReward(RewardType.SoftCurrency, Gold, TypeOfCrystalsCoefficient.GoldPack_1)
            ),
            new VersusReward("crystals", new CurrencyReward(CurrencyType.Hard, Crystals)),
            new VersusReward("keys", new CurrencyReward(CurrencyType.Keys, Keys)),
        ];
}

public sealed record VersusReward(string Type, BaseReward Reward) : IVersusEventRewardConfig;
