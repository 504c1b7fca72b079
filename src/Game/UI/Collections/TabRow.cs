/*
 * Keeps one tab of a row marked and publishes its value. Taps and the first choice in Init go
 * through OnButtonClicked, which sets the state of all buttons before it tells the subscribers, so
 * they find the row already up to date.
 */
using R3;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections;

/// <summary>Tabs of which one is marked, each standing for a value.</summary>
public abstract class TabRow<T> : Component
    where T : struct, Enum
{
    readonly TabButton<T>[] buttons = [];

    /// <summary>For tabs that bear only a picture.</summary>
    readonly FilterLabel? label;
    readonly Subject<T> onChosen = new();

    protected abstract T First { get; }
    protected Observable<T> OnChosen => onChosen;

    /// <summary>Marks the first choice, and tells so.</summary>
    public void Init(CompositeDisposable disp)
    {
        foreach (var button in buttons)
            button
                .OnClick.Subscribe(_ =>
                {
                    // Only a tap shows the caption; the first choice marks its tab without it.
                    label?.ShowLabel(button.Caption);
                    OnButtonClicked(button.Type);
                })
                .AddTo(disp);
        // The subject keeps no value for latecomers, so whoever needs the first choice must
        // subscribe before Init.
        OnButtonClicked(First);
    }

    void OnButtonClicked(T type)
    {
        foreach (var button in buttons)
            button.SetState(button.Type.Equals(type));
        onChosen.OnNext(type);
    }
}

public abstract class TabButton<T> : UIButton
    where T : struct, Enum
{
    bool isActive;

    public T Type { get; init; }
    public LocalizeKey Caption { get; init; } = new();

    protected override bool IsSelected => isActive;

    public void SetState(bool isActive)
    {
        this.isActive = isActive;
        Refresh();
    }
}
