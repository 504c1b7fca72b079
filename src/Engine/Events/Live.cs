using R3;

namespace Vendral.Engine;

/// <summary>
/// A value that others follow: a new follower gets the present one at once, then every change. It stands in place of
/// R3's reactive property, which tells a follower that comes during a change the same value twice, and after a change
/// made by a follower tells the later ones the old value last.
/// </summary>
public sealed class Live<T>(T value) : Observable<T>
{
    readonly Subject<int> changes = new();
    T value = value;
    int change;

    /// <summary>Setting what it is already tells nobody.</summary>
    public T Value
    {
        get => value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(this.value, value))
                return;
            this.value = value;
            ForceNotify();
        }
    }

    /// <summary>Tells the value though it may not have changed.</summary>
    public void ForceNotify() => changes.OnNext(++change);

    public override string ToString() => $"{value}";

    protected override IDisposable SubscribeCore(Observer<T> observer)
    {
        var following = changes.Subscribe(now =>
        {
            if (now == change)
                observer.OnNext(value);
        });
        observer.OnNext(value);
        return following;
    }
}
