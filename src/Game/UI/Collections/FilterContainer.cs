using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A row of tabs, one for each class of cards and one for all of them.</summary>
public sealed class FilterContainer : Component
{
    readonly FilterButton[] buttons = [];
    readonly FilterLabel label = null!;
    readonly Subject<ClassType> onFilterUpdated = new();

    public Observable<ClassType> OnFilterUpdated => onFilterUpdated;

    /// <summary>Begins with all cards, and tells so.</summary>
    public void Init(CompositeDisposable disp)
    {
        foreach (var button in buttons)
            button
                .OnClick.Subscribe(_ =>
                {
                    label.ShowLabel(button.Caption);
                    OnButtonClicked(button.Type);
                })
                .AddTo(disp);
        OnButtonClicked(ClassType.None);
    }

    void OnButtonClicked(ClassType type)
    {
        foreach (var button in buttons)
            button.SetState(button.Type == type);
        onFilterUpdated.OnNext(type);
    }
}

public sealed class FilterButton : UIButton
{
    bool isActive;

    public ClassType Type { get; init; }
    public LocalizeKey Caption { get; init; } = new();

    protected override bool IsSelected => isActive;

    public void SetState(bool isActive)
    {
        this.isActive = isActive;
        Refresh();
    }
}

/// <summary>Slides open beside the tabs for a moment, and names the one that was tapped.</summary>
public sealed class FilterLabel : Component
{
    const float LetterWidth = 6;
    const float Rim = 4;
    const float SlideTime = .3f;
    const float HoldTime = 1;

    readonly Label label = null!;

    public void ShowLabel(LocalizeKey caption)
    {
        label.Localize(caption);
        var (closed, open) = (Node.Size with { X = 0 }, Node.Size with { X = LetterWidth * label.Text.Length + Rim });
        Tween.Stop(this);
        Node.Size = closed;
        new Sequence(this)
            .Then(Node.Resize(open, SlideTime))
            .Then(HoldTime)
            .Then(Node.Resize(closed, SlideTime))
            .On(Loop.Real);
    }
}
