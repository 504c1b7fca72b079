using System.Globalization;
using R3;
using Vendral.Game.Meta;

namespace Vendral.Game.UI.Shared;

/// <summary>A badge with a number. Its owner decides when it is seen.</summary>
public sealed class Counter : Component
{
    readonly Label counter = null!;
    ICountable? countable;

    public Live<int> Count { get; } = new(0);

    /// <summary>Counts at once, and whenever it is told.</summary>
    public void Init(ICountable? countable, Observable<Unit>? updateObservable, CompositeDisposable disp)
    {
        this.countable = countable;
        Count.Subscribe(count => counter.Text = count.ToString(CultureInfo.InvariantCulture)).AddTo(disp);
        updateObservable?.Subscribe(_ => Updated()).AddTo(disp);
        Updated();
    }

    public void Updated() => Count.Value = countable?.GetCount() ?? Count.Value;

    public void SetVisible(bool isVisible) => Node.Active = isVisible;
}
