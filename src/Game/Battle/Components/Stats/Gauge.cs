namespace Vendral.Game.Battle.Components;

/// <summary>
/// A stat that can be emptied and filled. What raises the total fills it by as much; what lowers it only takes what no
/// longer fits.
/// </summary>
public struct Gauge<TRule>(float total, float percent = 1) : IChangeableByEffect
    where TRule : IStatRule
{
    Stat<TRule> total = new(total);

    public readonly float TotalValue => total.Value;
    public float CurrentValue { get; private set; } = total * percent;
    public readonly float EffectPercent => total.EffectPercent;

    /// <summary>From 0 to 1.</summary>
    public readonly float Percent => TotalValue > 0 ? CurrentValue / TotalValue : 0;

    public void AddValue(float v) => SetValue(CurrentValue + v);

    public void SetValue(float v) => CurrentValue = Math.Clamp(v, 0, TotalValue);

    public void ApplyEffect<T>(T data)
    {
        CurrentValue = data switch
        {
            AbsoluteData absolute => CurrentValue + absolute.Value,
            PercentData percent => CurrentValue + percent.GetValue(Base),
            // as full as before; an empty total has no fullness, so it is filled
            ExactData exact => TotalValue > 0 ? (exact.Value + total.EffectValue) * Percent : float.MaxValue,
            _ => CurrentValue,
        };
        total.ApplyEffect(data);
        SetValue(CurrentValue);
    }

    public void RemoveEffect<T>(T data)
    {
        total.RemoveEffect(data);
        SetValue(CurrentValue);
    }

    readonly float Base => total.EffectExact == 0 ? total.OriginValue : total.EffectExact;
}
