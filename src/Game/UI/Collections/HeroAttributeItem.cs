using R3;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Collections;

/// <summary>One row about a card: a number with what the next level makes of it, or a skill in words.</summary>
public sealed class HeroAttributeItem : Component
{
    readonly Label title = null!;
    readonly Label value = null!;

    // only rows of numbers have these
    readonly AddressableSpriteView? icon;
    readonly Node? upgradeValueParent;
    readonly Label? upgradeValue;

    /// <summary>Only on a row that can be folded.</summary>
    readonly UIButton? toggleStatsButton;

    public Observable<Unit> OnToggleStats => toggleStatsButton?.OnClick ?? Observable.Empty<Unit>();

    /// <param name="next">0 where it does not grow.</param>
    /// <param name="unitKey">A text into which the number goes, such as "{0} s".</param>
    public void Init(string titleKey, AddressableSprite sprite, float now, float next, string? unitKey)
    {
        title.Localize(titleKey);
        icon?.SetSprite(sprite);
        if (unitKey == null)
            value.Text = AmountUtils.ToPrettyString(now);
        else
            value.Localize(unitKey, data: AmountUtils.ToPrettyString(now));
        upgradeValueParent?.Active = next > 0;
        upgradeValue?.Text = AmountUtils.ToPrettyString(next);
    }

    public void Init(string titleKey, string textKey)
    {
        title.Localize(titleKey);
        value.Localize(textKey);
    }
}
