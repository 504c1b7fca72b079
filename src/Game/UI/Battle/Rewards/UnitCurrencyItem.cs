using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>The plainest view of a reward: an icon and an amount.</summary>
public class UnitCurrencyItem : Component, IRewardItem
{
    readonly AddressableSpriteView? icon;
    readonly FormattedText text = new();

    public Component ItemObject => this;

    public void Init(AddressableSprite? view, string value)
    {
        if (view is { RuntimeKeyIsValid: true })
            icon?.SetSprite(view);
        text.FormatText(value);
    }

    public void SetState(RewardItemParamState state)
    {
        if (state == RewardItemParamState.Hidden)
            Node.Active = false;
    }
}

/// <summary>A property that luck has raised.</summary>
public sealed class PropLuckChanceItem : UnitCurrencyItem;
