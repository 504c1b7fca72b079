using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A row of tabs, one for each class of cards and one for all of them.</summary>
public sealed class FilterContainer : TabRow<ClassType>
{
    public Observable<ClassType> OnFilterUpdated => OnChosen;

    protected override ClassType First => ClassType.None;
}

public sealed class FilterButton : TabButton<ClassType>;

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
