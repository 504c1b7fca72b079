using R3;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Collections;

/// <summary>One row about a card: a number with what the next level makes of it, or a skill in words.</summary>
public sealed class HeroAttributeItem : Component
{
    const float ReadTime = .45f;
    const float FlyTime = .2f;

    readonly Label title = null!;
    readonly Label value = null!;

    // only rows of numbers have these
    readonly AddressableSpriteView? icon;
    readonly Node? upgradeValueParent;
    readonly Label? upgradeValue;

    /// <summary>Only on a row that can be folded.</summary>
    readonly UIButton? toggleStatsButton;

    /// <summary>What a level added. It moves up to the number, never over it.</summary>
    readonly Label? gain;

    public string TitleKey { get; private set; } = "";

    /// <summary>0 on a row of words.</summary>
    public float Number { get; private set; }

    public Observable<Unit> OnToggleStats => toggleStatsButton?.OnClick ?? Observable.Empty<Unit>();

    /// <param name="next">0 where it does not grow.</param>
    /// <param name="unitKey">A text into which the number goes, such as "{0} s".</param>
    public void Init(string titleKey, AddressableSprite sprite, float now, float next, string? unitKey)
    {
        (TitleKey, Number) = (titleKey, now);
        title.Localize(titleKey);
        icon?.SetSprite(sprite);
        if (unitKey == null)
            value.Text = AmountUtils.ToPrettyString(now);
        else
            value.Localize(unitKey, data: AmountUtils.ToPrettyString(now));
        upgradeValueParent?.Active = next > 0;
        upgradeValue?.Text = AmountUtils.ToPrettyString(next);
    }

    /// <param name="before">The number that stood here.</param>
    public void RiseFrom(float before)
    {
        if (gain == null || Number <= before)
            return;
        var after = value.Text;
        value.Text = AmountUtils.ToPrettyString(before);
        gain.Text = $"+{AmountUtils.ToPrettyString(Number - before)}";
        gain.Node.Active = true;
        new Sequence(this)
            .Then(ReadTime)
            .Then(gain.Node.Move(default, FlyTime).Ease(Ease.InQuad))
            .Then(() =>
            {
                gain.Node.Active = false;
                value.Text = after;
                Feedback.Bounce(value.Node);
            })
            .On(Loop.Real);
    }

    public void Init(string titleKey, string textKey)
    {
        title.Localize(titleKey);
        value.Localize(textKey);
    }
}
