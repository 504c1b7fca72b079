namespace Vendral.Engine;

/// <summary>Changes one value; where it ends may depend on where it starts.</summary>
sealed class ValueTween<T>(
    object target,
    Func<T> get,
    Action<T> set,
    Func<T, T> end,
    Func<T, T, float, T> mix,
    float seconds
) : Tween(target, seconds)
{
    T from = default!;
    T to = default!;

    protected override void Begin()
    {
        from = get();
        to = end(from);
    }

    protected override void Apply(float share) => set(share == 1 ? to : mix(from, to, share));

    protected override void Rewind(bool fromHere)
    {
        if (fromHere)
            (from, to) = (to, mix(from, to, 2));
    }
}
