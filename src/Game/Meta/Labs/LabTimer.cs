using System.Text.Json.Nodes;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

/// <summary>The time that a level takes to learn.</summary>
public sealed class TimerLabConditionComponent : ConditionLabComponent
{
    /// <summary>Seconds.</summary>
    public float Time { get; init; }
    public int StartPercent { get; init; }

    /// <summary>It takes one of the places for learning.</summary>
    public bool IsLimit { get; init; } = true;
    public bool IsAvailableAcceleration { get; init; }

    public override TimerLabConditionTask Create(OverridesContainer? overrides) =>
        new(
            Id,
            new((long)overrides.GetValue(this, Time), overrides.GetValue(this, StartPercent)),
            overrides.GetValue(this, IsLimit),
            overrides.GetValue(this, IsAvailableAcceleration)
        );
}

public sealed class TimerLabConditionTask(string id, PerkTimer timer, bool isLimit, bool isAvailableAcceleration)
    : LastingLabConditionTask(id)
{
    readonly LazyInject<HubConfig> hub = new();
    readonly LazyInject<Purchases> purchases = new();
    readonly UpgradeLabPropertyEventModule eventModule = new();

    public long TimeOriginal => timer.Time;
    public long TimeLeft => IsCompleteSave ? -1 : timer.TimeLeft;
    public float Percent => timer.Percent;
    public bool IsAvailableAcceleration => isAvailableAcceleration;
    public CurrencyType CurrencyType => Config.CurrencyType;

    /// <summary>What it costs to finish now.</summary>
    public float PriceAcceleration =>
        GetTimePart() is >= 1 and var parts ? PartPrice * parts
        : PartPrice > 0 ? TimeLeft / PartPrice
        : 0;

    LabsConfig Config => hub.Value.LabsConfig;
    float PartPrice => Math.Abs(Config.PriceSkip);

    /// <summary>The parts that are left, a begun one as a whole; 0 where the balance gives parts no length.</summary>
    public int GetTimePart() =>
        Math.Abs(Config.TimeSkip) is > 0 and var length ? Math.Max(1, (int)Math.Ceiling(TimeLeft / (double)length)) : 0;

    public override JsonObject CreateSaveData()
    {
        var save = timer.CreateSaveData();
        save[PerkSaveKeys.TimeLeft] = TimeLeft;
        save[PerkSaveKeys.IsComplete] = IsCompleteSave;
        return save;
    }

    public override void LoadSaveData(JsonNode? node)
    {
        base.LoadSaveData(node);
        timer.LoadSaveData(node);
    }

    protected override bool IsMet(Entity lab)
    {
        timer.Start();
        var isAsked = lab.Has<TryLabPayTag>();
        // a tap that comes as the time runs out pays neither for this nor for the next level
        lab.Remove<TryLabPayTag>();
        var isDone = timer.TimeLeft == 0 || isAsked && TryAccelerate();
        lab.Tag<LabTimerProgressTag>(!isDone);
        lab.Tag<LabProgressLearnLimitTag>(!isDone && isLimit);
        if (isDone)
        {
            timer.Clear();
            lab.Remove<LabPayAcceleration>();
            eventModule.OnEvent();
        }
        else if (isAvailableAcceleration && !lab.Has<LabPayAcceleration>())
            lab.Set(new LabPayAcceleration(new(CurrencyType, PartPrice)));
        return isDone;
    }

    bool TryAccelerate() =>
        isAvailableAcceleration
        && purchases.Value.TryPay(new Price(CurrencyType, PriceAcceleration), AnalyticsKeys.BattleSpeed);
}
